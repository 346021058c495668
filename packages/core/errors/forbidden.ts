import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'

export const forbiddenText = text(
  'common:failure.forbidden',
  'You don’t have the right to do this. Ask an administrator',
)

/** The rules of the database skip the rows that they protect without a word. This says it in its place. */
export const forbidden = (): Error =>
  Object.assign(new Error(translations.t(forbiddenText.key, forbiddenText.english)), { code: '42501' })
