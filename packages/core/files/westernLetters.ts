/** What older western programs write with the bytes from 80 to 9F. Five of these have no letter. */
const letters = '€\u0081‚ƒ„…†‡ˆ‰Š‹Œ\u008dŽ\u008f\u0090‘’“”•–—˜™š›œ\u009džŸ'

/** Some decoders hand on such bytes as signs that nobody sees, and mail programs call them by a name in which they have no letters. */
export const westernLetters = (text: string): string =>
  text.replace(/[\u0080-\u009f]/g, (sign) => letters.charAt(sign.charCodeAt(0) - 0x80))
