/** An id that sorts after all ids made in earlier milliseconds (UUID version 7). */
export function createTimeOrderedId(now = Date.now()): string {
  const bytes = new Uint8Array(16)
  crypto.getRandomValues(bytes.subarray(6))
  new DataView(bytes.buffer).setUint16(0, now / 2 ** 32)
  new DataView(bytes.buffer).setUint32(2, now % 2 ** 32)
  bytes[6] = 0x70 | (bytes[6]! & 0x0f)
  bytes[8] = 0x80 | (bytes[8]! & 0x3f)
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
  return [hex.slice(0, 8), hex.slice(8, 12), hex.slice(12, 16), hex.slice(16, 20), hex.slice(20)].join('-')
}
