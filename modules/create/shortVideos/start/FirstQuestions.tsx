import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { Skeleton } from '~/shared/ui/Skeleton'
import { knownTrades, type Wishes } from '~/modules/create/shortVideos/creator'
import { useFirstAnswers } from '~/modules/create/shortVideos/useCreator'
import { finishedAnswers, keepAnswers, keptAnswers } from './answers'
import { Questions, xpOfWishes } from './Questions'

/** What the first visit asks. Whoever answered before they had an account is not asked again. */
export function FirstQuestions() {
  const keep = useFirstAnswers()
  const { t } = useTranslation('glinto')
  const { industry } = jsonObject(useCurrentWorkspace().currentWorkspace?.settings.company_details)
  const [begun] = useState(() => {
    const kept = keptAnswers()
    if (kept.industry.length > 0) return kept
    return { ...kept, industry: knownTrades(jsonText(industry), ({ key, english }) => t(key, english)) }
  })
  const [finished] = useState(finishedAnswers)
  const finish = (wishes: Wishes) => keep.mutate({ wishes, xp: xpOfWishes(wishes) })
  useEffect(() => {
    if (finished) finish(finished)
    // oxlint-disable-next-line react/exhaustive-deps -- Once, with what the browser kept.
  }, [finished])
  if (finished && !keep.isError) return <Skeleton />
  return <Questions begun={begun} isBusy={keep.isPending} onChange={keepAnswers} onDone={finish} />
}
