GameOverUIManager {}
