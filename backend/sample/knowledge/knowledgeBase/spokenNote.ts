/** A recording of three quiet seconds with a tone that rises, so that a player has something to play. */
export function spokenNote(): Uint8Array<ArrayBuffer> {
  const [rate, seconds] = [8000, 3]
  const length = rate * seconds
  const file = new DataView(new ArrayBuffer(44 + length))
  const write = (at: number, text: string) =>
    new TextEncoder().encode(text).forEach((sign, place) => file.setUint8(at + place, sign))
  write(0, 'RIFF')
  file.setUint32(4, 36 + length, true)
  write(8, 'WAVEfmt ')
  for (const [at, value] of [
    [16, 16],
    [24, rate],
    [28, rate],
    [40, length],
  ] as const)
    file.setUint32(at, value, true)
  for (const [at, value] of [
    [20, 1],
    [22, 1],
    [32, 1],
    [34, 8],
  ] as const)
    file.setUint16(at, value, true)
  write(36, 'data')
  for (let at = 0; at < length; at++)
    file.setUint8(44 + at, 128 + 24 * Math.sin((at * (220 + at / 80) * 2 * Math.PI) / rate))
  return new Uint8Array(file.buffer)
}
