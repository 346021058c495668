const isDigit = (code: number) => /\p{Nd}/u.test(String.fromCodePoint(code))

/** Each script has its ten digits in a row. */
function valueOf(digit: string): string {
  const code = digit.codePointAt(0)!
  let value = 0
  while (value < 9 && isDigit(code - value - 1)) value++
  return String(value)
}

/** What keyboards for other scripts type, in the digits and signs that programs read: "٠٥٠" and "０５０" are "050". */
export const plainDigits = (text: string): string =>
  text
    .replace(/[\uff01-\uff5e]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0))
    .replace(/(?!\d)\p{Nd}/gu, valueOf)
