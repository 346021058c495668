import offered from '~/locales/offered.json'
import { matchLanguage } from '~/packages/core/languages/matchLanguage'
import { fetchTexts, type TextFile } from '~/packages/core/languages/textFiles'

/** The document brings only these along. `start:` and their names are the keys of all others. */
export const recoveryTexts = {
  updating_title: 'Zorvex is being updated',
  updating_body: 'This takes a moment. The page reloads by itself.',
  reload_now: 'Reload now',
  reloading_in: 'Reloading in {{n}} s',
  still_title: 'The update takes longer than usual',
  still_body: 'Wait a minute, then reload. Nothing you saved is lost.',
  offline_title: 'You’re offline',
  offline_body: 'Check your connection, then reload.',
  bug_title: 'Zorvex could not start',
  bug_body: 'Reloading often helps. If it does not, send us a report.',
  timeout_title: 'Zorvex takes too long to load',
  timeout_body: 'Your connection may be slow. Reload to try again.',
  reload: 'Reload',
  report: 'Send report',
  reporting: 'Sending the report…',
  reporting_auto: 'Reporting the problem…',
  reported: 'Our support team has the report',
  report_failed: 'The report could not be sent',
  report_sent: 'Report sent',
  report_retry: 'Send again',
  error_details: 'Error details',
}

export type RecoveryText = keyof typeof recoveryTexts

/** In milliseconds: a page that doesn't start may have no connection either. */
const longest = 2000

const languageHere = () => matchLanguage([navigator.languages?.[0] ?? navigator.language], offered.application) ?? 'en'

let asked: Promise<TextFile> | undefined
let own: TextFile = {}

/** Asks for the texts in the language of the browser, as soon as the start takes long. */
export function askForTexts(): Promise<TextFile> {
  const language = languageHere()
  if (language === 'en') return Promise.resolve({})
  asked ??= fetchTexts(language, 'start').catch(() => {
    asked = undefined
    return {}
  })
  return asked
}

/** Has all that follows speak this language; English where its texts don't come. */
export async function takeTexts(): Promise<string> {
  own = await Promise.race([askForTexts(), new Promise<TextFile>((resolve) => setTimeout(resolve, longest, {}))])
  return Object.keys(own).length > 0 ? languageHere() : 'en'
}

export const recoveryText = (name: RecoveryText): string => own[name] ?? recoveryTexts[name]
