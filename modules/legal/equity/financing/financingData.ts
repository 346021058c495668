import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { AnswerOf } from '~/packages/db/answerOf'

const newest = { ascending: false }
/** Few companies have more of them than a page shows. */
const most = 500

export const roundsQuery = (entityId: string) =>
  backendQuery(['equity-financing', entityId, 'rounds'], () =>
    backendClient
      .from('equity_financing_rounds')
      .select('*, lead:equity_stakeholders(name), share_class:equity_share_classes(class_name)')
      .eq('entity_id', entityId)
      .order('created_at', newest)
      .limit(most),
  )
export type ListedRound = AnswerOf<typeof roundsQuery>[number]

export const convertiblesQuery = (entityId: string) =>
  backendQuery(['equity-financing', entityId, 'convertibles'], () =>
    backendClient
      .from('equity_convertibles')
      .select('*, investor:equity_stakeholders(name, email), share_class:equity_share_classes(class_name)')
      .eq('entity_id', entityId)
      .order('issue_date', newest)
      .limit(most),
  )
export type ListedConvertible = AnswerOf<typeof convertiblesQuery>[number]

export const salesQuery = (entityId: string) =>
  backendQuery(['equity-financing', entityId, 'sales'], () =>
    backendClient
      .from('equity_share_sales')
      .select('*, seller:equity_stakeholders(name), share_class:equity_share_classes(class_name)')
      .eq('entity_id', entityId)
      .order('created_at', newest)
      .limit(most),
  )
export type ListedSale = AnswerOf<typeof salesQuery>[number]
