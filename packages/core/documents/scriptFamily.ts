/**
 * The typeface of letters that those on offer lack, without Latin ones. It is named behind each of them, so that a text has the
 * same letters on the screen and on paper; browsers fetch only the scripts that a page shows.
 */
export const scriptFamily = 'Noto Scripts'

const scripts = [
  'Arabic',
  'Armenian',
  'Bengali',
  'Cyrillic',
  'Devanagari',
  'Ethiopic',
  'Georgian',
  'Greek',
  'Gujarati',
  'Gurmukhi',
  'Hebrew',
  'Kannada',
  'Khmer',
  'Lao',
  'Malayalam',
  'Myanmar',
  'Sinhala',
  'Tamil',
  'Telugu',
  'Thai',
]
const ofOthers = new RegExp(`[${scripts.map((script) => `\\p{Script=${script}}`).join('')}]`, 'u')

export const hasOtherScripts = (text: string): boolean => ofOthers.test(text)
