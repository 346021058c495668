import { forbiddenText } from '~/packages/core/errors/forbidden'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { text, type Text } from '~/packages/core/text'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { translations } from '~/packages/core/translations'
import { normalizeBackendError, refusedWords } from '~/packages/db/backendError'
import type { Mending } from '~/shared/ui/mending'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { tellOfLost } from './tellOfLost'

const linked = text('common:failure.linked', 'Other records still use this')
/** What failures mean that come without words for people. */
const meanings: Record<string, Text> = {
  '42501': forbiddenText,
  '23505': text('common:failure.taken', 'This already exists'),
  '23503': linked,
  '23001': linked,
  changed: text('common:failure.changed', 'A colleague has changed this'),
  gone: text('common:failure.gone', 'A colleague has deleted this'),
}
/** The storage says itself which file it does not take, and why. */
const isFileRefused = (error: unknown) =>
  /^(401|403|409|413|415|429|507)$/.test(String(Reflect.get(Object(error), 'statusCode')))

/** Why something has failed, as far as that helps a person. What our own procedures refuse they say in words for people. */
export function failureText(error: unknown): string {
  const { t } = translations
  const { code = '', message } = normalizeBackendError(error)
  if (isFileRefused(error)) return message
  const meaning = meanings[code] ?? text('common:failure.again', 'Try again in a moment')
  return refusedWords(error, t(meaning.key, meaning.english))
}

/** Of what is told when an act fails: once it succeeds, `endFailure` takes that away. */
export const failureId = (title: string | undefined) => title && `failure ${title}`

/** Takes back what was told of a failure, once the same has succeeded. */
export const endFailure = (title: string | undefined) => title && closeToast(`failure ${title}`)

/** Tells a person that something they did has failed, and why, with the way to mend it. Whoever ended it themselves, as by closing a dialog, knows. */
export function showFailure(error: unknown, title?: string, action?: Mending): void {
  if (error instanceof DOMException && error.name === 'AbortError') return
  if (isNetworkFailure(error)) {
    if (onlineMonitor.online) return void tellOfLost(error)
    const { t } = translations
    const text = t('common:failure.offline', 'This needs a connection. Try again when you are back online')
    return showToast({
      id: failureId(title),
      kind: 'error',
      title: title ?? t('common:failure.title', 'That didn’t work'),
      text,
    })
  }
  const text = failureText(error)
  showToast({
    id: failureId(title),
    kind: 'error',
    title: title ?? translations.t('common:failure.title', 'That didn’t work'),
    ...(text !== title && { text }),
    action,
  })
}
