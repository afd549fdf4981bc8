/*
 * Scales each layer to pixels and stacks them in one `Relief`, in the order of the list. The
 * united outline of all layers then gives the rendered image a single shadow.
 */
#include "IconRenderer.h"

QImage renderIcon(const std::vector<Layer>& layers, const IconOptions& options) {
    const int size = options.size;
    Relief relief(size, size, 4);
    // The image is larger than the square of 100 x 100, so that the shadow fits in.
    const float scale = size / 112.0f;
    // Points are scaled first and then shifted. This leaves margins of 6 units on the left and
    // right, 4 above and 8 below, where most of the shadow falls.
    const QTransform toPixels = QTransform().translate(6 * scale, 4 * scale).scale(scale, scale);
    Path outline;
    outline.setFillRule(Qt::WindingFill);
    for (const Layer& layer : layers) {
        const Profile& profile = layer.profile;
        relief.addLayer(toPixels.map(layer.path),
                        {.thickness = profile.thickness * scale,
                         .dome = profile.dome * scale,
                         .bevel = profile.bevel * scale,
                         .bevelHeight = profile.bevelHeight * scale,
                         .followsSurface = profile.followsSurface},
                        layer.material);
        outline = outline.united(layer.path);
    }
    QImage icon = relief.render({.exposure = options.exposure,
                                 .shadow = 0.45f,
                                 .shadowLength = 20,
                                 .ambientOcclusion = 0.5f,
                                 .reflections = 1.3f,
                                 .dithering = false});
    // The lengths of the shadow are meant for an icon of 192 pixels. At 448 pixels, 6 down becomes
    // 14.
    const float shadowScale = float(size) / iconSize;
    return withShadow(icon, relief.mask(toPixels.map(outline)).resized(size, size),
                      {.right = 2 * shadowScale,
                       .down = 6 * shadowScale,
                       .blur = 4 * shadowScale,
                       .opacity = 0.55f,
                       .rgb = 0x06091a});
}
