/** The first 32 bits of the fractional parts of the cube roots of the first 64 primes. */
const constants = (() => {
  const primes: number[] = []
  // A remainder of 0 is falsy, so one smaller prime that divides the candidate rules it out; 2
  // gets in because `every` holds for an empty list.
  for (let next = 2; primes.length < 64; next++) if (primes.every((prime) => next % prime)) primes.push(next)
  return Uint32Array.from(primes, (prime) => (Math.cbrt(prime) % 1) * 2 ** 32)
})()

const start = [0x6a09e667, 0xbb67ae85, 0x3c6ef372, 0xa54ff53a, 0x510e527f, 0x9b05688c, 0x1f83d9ab, 0x5be0cd19]

/** A SHA-256 that takes the content piece by piece; the browser's own one wants all of it at once. */
export function createSha256() {
  const state = Uint32Array.from(start)
  const words = new Uint32Array(64)
  const rest = new Uint8Array(64)
  let restLength = 0
  let total = 0

  function digest(bytes: Uint8Array, at: number) {
    // Bytes are joined with the highest first, as SHA-256 demands, whatever the byte order of the
    // machine.
    for (let i = 0, from = at; i < 16; i++, from += 4)
      words[i] = (bytes[from]! << 24) | (bytes[from + 1]! << 16) | (bytes[from + 2]! << 8) | bytes[from + 3]!
    for (let i = 16; i < 64; i++) {
      const a = words[i - 15]!
      const b = words[i - 2]!
      const s0 = ((a >>> 7) | (a << 25)) ^ ((a >>> 18) | (a << 14)) ^ (a >>> 3)
      const s1 = ((b >>> 17) | (b << 15)) ^ ((b >>> 19) | (b << 13)) ^ (b >>> 10)
      // `| 0` cuts each sum to 32 bits, the modular addition on which the algorithm rests.
      words[i] = (words[i - 16]! + s0 + words[i - 7]! + s1) | 0
    }
    let a = state[0]! | 0
    let b = state[1]! | 0
    let c = state[2]! | 0
    let d = state[3]! | 0
    let e = state[4]! | 0
    let f = state[5]! | 0
    let g = state[6]! | 0
    let h = state[7]! | 0
    for (let i = 0; i < 64; i++) {
      const s1 = ((e >>> 6) | (e << 26)) ^ ((e >>> 11) | (e << 21)) ^ ((e >>> 25) | (e << 7))
      const one = (h + s1 + ((e & f) ^ (~e & g)) + constants[i]! + words[i]!) | 0
      const s0 = ((a >>> 2) | (a << 30)) ^ ((a >>> 13) | (a << 19)) ^ ((a >>> 22) | (a << 10))
      const two = (s0 + ((a & b) ^ (a & c) ^ (b & c))) | 0
      h = g
      g = f
      f = e
      e = (d + one) | 0
      d = c
      c = b
      b = a
      a = (one + two) | 0
    }
    const next = [a, b, c, d, e, f, g, h]
    // The typed array wraps each sum into 0 to 2^32 - 1, so `finish` never prints a minus sign.
    for (let i = 0; i < 8; i++) state[i] = state[i]! + next[i]!
  }

  function add(bytes: Uint8Array) {
    total += bytes.length
    let at = 0
    // Bytes left from the last call go first: with 40 waiting and 30 arriving, 24 complete the
    // block and 6 stay for later.
    if (restLength > 0) {
      at = Math.min(64 - restLength, bytes.length)
      rest.set(bytes.subarray(0, at), restLength)
      restLength += at
      if (restLength < 64) return
      digest(rest, 0)
      restLength = 0
    }
    for (; at + 64 <= bytes.length; at += 64) digest(bytes, at)
    rest.set(bytes.subarray(at))
    restLength = bytes.length - at
  }

  /** In lower-case hexadecimal digits; nothing can be added after it. */
  function finish(): string {
    // The padding needs at least nine bytes, one marker and eight for the length: 55 left over
    // take 9 and fill one block, 56 take 72 and fill two.
    const end = new Uint8Array(restLength < 56 ? 64 - restLength : 128 - restLength)
    end[0] = 0x80
    const length = new DataView(end.buffer)
    // The length in bits is split into two 32-bit halves, as bit operators could not hold it. Both
    // are written before `add(end)`, which raises `total`.
    length.setUint32(end.length - 8, Math.floor(total / 2 ** 29))
    length.setUint32(end.length - 4, (total * 8) % 2 ** 32)
    add(end)
    return Array.from(state, (word) => word.toString(16).padStart(8, '0')).join('')
  }
  return { add, finish }
}
