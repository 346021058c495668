import { useEffect, useState } from 'react'
import { Skeleton } from '~/shared/ui/Skeleton'
import type { Wishes } from '~/modules/create/shortVideos/creator'
import { useFirstAnswers } from '~/modules/create/shortVideos/useCreator'
import { finishedAnswers, keepAnswers, keptAnswers } from './answers'
import { Questions, xpOfWishes } from './Questions'

/** What the first visit asks. Whoever answered before they had an account is not asked again. */
export function FirstQuestions() {
  const keep = useFirstAnswers()
  const [begun] = useState(keptAnswers)
  const [finished] = useState(finishedAnswers)
  const finish = (wishes: Wishes) => keep.mutate({ wishes, xp: xpOfWishes(wishes) })
  useEffect(() => {
    if (finished) finish(finished)
    // oxlint-disable-next-line react/exhaustive-deps -- Once, with what the browser kept.
  }, [finished])
  if (finished && !keep.isError) return <Skeleton />
  return <Questions begun={begun} isBusy={keep.isPending} onChange={keepAnswers} onDone={finish} />
}
