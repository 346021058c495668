import { text, type Text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'

/** What the telephone says goes wrong, and what that means. The first that fits counts. */
const words: [signs: string[], Text][] = [
  [
    ['invalid phone number', '13224'],
    text('calls:phone.invalid', 'The phone number appears to be invalid — please check the number and try again'),
  ],
  [['busy', '13225'], text('calls:phone.busy', 'The line is busy — please try again later')],
  [['no answer', 'no_answer'], text('calls:phone.noAnswer', 'No answer — the call was not picked up')],
  [['rejected', 'call_rejected'], text('calls:phone.rejected', 'The call was rejected by the recipient')],
  [
    ['not reachable', 'unallocated'],
    text('calls:phone.unreachable', 'The number could not be reached — it may be disconnected or out of service'),
  ],
  [
    ['blacklist', 'blocked'],
    text('calls:phone.blocked', 'This number cannot be called — it may be blocked or restricted'),
  ],
]

type CallError = { message?: string; twilioError?: { message?: string } }

/** An error of a call in plain words; null where its own are the best there are. */
export function friendlyCallError(t: Translate, error: CallError | null | undefined): string | null {
  const said = (error?.message || error?.twilioError?.message || '').toLowerCase()
  const known = words.find(([signs]) => signs.some((sign) => said.includes(sign)))?.[1]
  return known ? t(known.key, known.english) : null
}
