/**
 * The typeface of letters that those on offer lack, without Latin ones. It is named behind each of them, so that a text has the
 * same letters on the screen and on paper; browsers fetch only the scripts that a page shows.
 */
export const scriptFamily = 'Noto Scripts'

export const hasOtherScripts = (text: string): boolean =>
  /[\p{Script=Arabic}\p{Script=Bengali}\p{Script=Cyrillic}\p{Script=Devanagari}\p{Script=Greek}\p{Script=Hebrew}\p{Script=Thai}]/u.test(
    text,
  )
