/**
 * The typeface of letters that those on offer lack, without Latin ones. It is named behind each of them, so that a text has the
 * same letters on the screen and on paper; browsers fetch only the scripts that a page shows.
 */
export const scriptFamily = 'Noto Scripts'

const ofSouthAsia =
  /[\p{Script=Bengali}\p{Script=Devanagari}\p{Script=Gujarati}\p{Script=Gurmukhi}\p{Script=Kannada}\p{Script=Malayalam}\p{Script=Sinhala}\p{Script=Tamil}\p{Script=Telugu}]/u
const ofOthers =
  /[\p{Script=Arabic}\p{Script=Armenian}\p{Script=Cyrillic}\p{Script=Ethiopic}\p{Script=Georgian}\p{Script=Greek}\p{Script=Hebrew}\p{Script=Khmer}\p{Script=Lao}\p{Script=Myanmar}\p{Script=Thai}]/u

export const hasOtherScripts = (text: string): boolean => ofSouthAsia.test(text) || ofOthers.test(text)
