type Fit = { size: 'fill' | 'cover' | 'contain'; position: string }

/** Which end of the frame a picture keeps to, by how far it reaches over both. */
function sideOf(start: number, length: number, frame: number): -1 | 0 | 1 {
  const [lead, trail] = [-start, start + length - frame]
  if (Math.abs(lead - trail) <= 1) return 0
  return Math.abs(lead) < Math.abs(trail) ? -1 : 1
}

/** How a picture lies in its frame, in the words that elements have for it. */
export function imageFitFromPlacement(
  x: number,
  y: number,
  width: number,
  height: number,
  frameWidth: number,
  frameHeight: number,
  preserveAspectRatio = '',
): Fit {
  if (preserveAspectRatio.trim() === 'none') return { size: 'fill', position: 'center' }
  const covers = x <= 1 && y <= 1 && x + width >= frameWidth - 1 && y + height >= frameHeight - 1
  const across = ['left', '', 'right'][sideOf(x, width, frameWidth) + 1]
  const down = ['top', '', 'bottom'][sideOf(y, height, frameHeight) + 1]
  return { size: covers ? 'cover' : 'contain', position: [down, across].filter(Boolean).join('-') || 'center' }
}
