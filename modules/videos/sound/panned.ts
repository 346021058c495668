/** How much of each side is heard left and right, as browsers do it; `pan` from -100 to 100. */
export function panGains(pan: number, isStereo: boolean): [ll: number, rl: number, lr: number, rr: number] {
  const side = Math.max(-1, Math.min(1, pan / 100))
  if (side === 0) return [1, 0, 0, 1]
  const angle = ((isStereo ? (side <= 0 ? side + 1 : side) : (side + 1) / 2) * Math.PI) / 2
  const [left, right] = [Math.cos(angle), Math.sin(angle)]
  if (!isStereo) return [left, 0, 0, right]
  return side <= 0 ? [1, left, 0, right] : [left, 0, right, 1]
}
