export type ChromaKeySettings = {
  keyColor: { r: number; g: number; b: number }
  /** Of the largest distance between two colours, 0 to 1. */
  similarity: number
  /** The width of the soft edge, as a share of that distance. */
  smoothness: number
  /** How much of the green shine is taken away, 0 to 1. */
  spillSuppression: number
}

export const usualKey = { similarity: 0.15, smoothness: 0.4, spillSuppression: 0.5 }

const largestDistance = 441.67

/** Lets one see through whatever has the colour of the key. */
export function chromaKeyPixels(
  pixels: Uint8ClampedArray,
  { keyColor: { r, g, b }, similarity, smoothness, spillSuppression }: ChromaKeySettings,
): Uint8ClampedArray {
  const inner = similarity * largestDistance
  const outer = inner * (1 + smoothness)
  for (let at = 0; at < pixels.length; at += 4) {
    const [red, green, blue] = [pixels[at]!, pixels[at + 1]!, pixels[at + 2]!]
    const distance = Math.sqrt((red - r) ** 2 + (green - g) ** 2 + (blue - b) ** 2)
    if (distance < inner) pixels[at + 3] = 0
    else if (distance < outer) pixels[at + 3] = Math.floor(((distance - inner) / (outer - inner)) * 255 + 0.5)
    if (spillSuppression > 0 && pixels[at + 3]! > 0) {
      const spill = Math.max(0, green - Math.max(red, blue)) * spillSuppression
      pixels[at + 1] = Math.max(0, green - spill)
    }
  }
  return pixels
}
