import { localText, readJson } from '~/packages/db/textStore'
import { noWishes, type Wishes } from '~/modules/create/shortVideos/creator'
import { answersKey as key } from '~/modules/create/shortVideos/drafts'

/** Answers wait here until there is an account that keeps them, also while its address is confirmed in another tab. */
type Kept = { wishes: Wishes; isFinished: boolean }

const read = () => readJson<Kept>(localText.get(key))
const keep = (kept: Kept) => localText.set(key, JSON.stringify(kept))

export const keptAnswers = (): Wishes => read()?.wishes ?? noWishes
/** What somebody answered to the end before they had an account. */
export const finishedAnswers = (): Wishes | undefined => {
  const kept = read()
  return kept?.isFinished ? kept.wishes : undefined
}
export const keepAnswers = (wishes: Wishes) => keep({ wishes, isFinished: false })
export const finishAnswers = (wishes: Wishes) => keep({ wishes, isFinished: true })
