import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'

/** A design with the light and shadow of what it lies on. Middle grey leaves it as it is. */
export function shadeArtworkByBase(base: PixelBuffer, artwork: PixelBuffer, strength = 0.42): PixelBuffer {
  const shaded = new PixelBuffer(artwork.width, artwork.height, artwork.data.slice())
  const { data } = shaded
  for (let at = 0; at < data.length; at += 4) {
    if (!data[at + 3]) continue
    const light = ((base.data[at] ?? 0) + (base.data[at + 1] ?? 0) + (base.data[at + 2] ?? 0)) / 765
    const factor = Math.min(
      1.35,
      Math.max(0.55, 1 - 0.22 * strength + 0.44 * strength * light + 0.55 * strength * (light - 0.5)),
    )
    for (let channel = at; channel < at + 3; channel++) data[channel] = (data[channel] ?? 0) * factor
  }
  return shaded
}
