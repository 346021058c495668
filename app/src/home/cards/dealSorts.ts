import { text, type Text } from '~/packages/core/text'
import { localText } from '~/packages/db/textStore'

export type DealSort = 'recent' | 'closing' | 'overdue' | 'hottest' | 'biggest'

export const dealSorts: { sort: DealSort; label: Text }[] = [
  { sort: 'recent', label: text('common:home.overview.dealsSort.recent', 'Recently updated') },
  { sort: 'closing', label: text('common:home.overview.dealsSort.closing', 'Closing soonest') },
  { sort: 'overdue', label: text('common:home.overview.dealsSort.overdue', 'Overdue') },
  { sort: 'hottest', label: text('common:home.overview.dealsSort.hottest', 'Hottest') },
  { sort: 'biggest', label: text('common:home.overview.dealsSort.biggest', 'Biggest') },
]

/** Each person of a browser finds their own choice again, also after signing out. */
const keyOf = (userId: string) => `zorvex:home_deal_sort:${userId}`

export const rememberedDealSort = (userId: string): DealSort =>
  dealSorts.find(({ sort }) => sort === localText.get(keyOf(userId)))?.sort ?? 'recent'

export const rememberDealSort = (userId: string, sort: DealSort): void => void localText.set(keyOf(userId), sort)
