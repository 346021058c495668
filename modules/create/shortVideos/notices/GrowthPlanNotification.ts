import { useEffect, useRef } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { callFunction } from '~/packages/db/callFunction'
import { localText } from '~/packages/db/textStore'
import { statusOf } from '~/modules/create/shortVideos/coachCalls'
import { planWeek } from '~/modules/create/shortVideos/me/planWeek'

type Request = { trigger: 'weekly_summary'; data: { route: string; type: string; weekKey: string } }

/** Asks for news about oneself. It never fails: whoever wants it goes on without. */
export async function triggerNotification(request: Request): Promise<boolean> {
  try {
    return (await callFunction('glinto-trigger-notification', request)).success
  } catch (error) {
    const status = statusOf(error)
    if (status === 404 || status === 501) console.warn('[triggerNotification] Not available:', status)
    else console.warn('[triggerNotification] Error:', error)
    return false
  }
}

const storageKey = 'zorvex:growth-plan-week'

/** Once a week, wherever somebody works: their growth plan has changed. */
export function GrowthPlanNotification(): null {
  const userId = useUserId()
  const isDone = useRef(false)
  useEffect(() => {
    const weekKey = String(planWeek())
    if (!userId || isDone.current || localText.get(storageKey) === weekKey) return
    isDone.current = true
    localText.set(storageKey, weekKey)
    const data = { route: '/create/glinto?tab=me&page=growth', type: 'growth_plan_ready', weekKey }
    void triggerNotification({ trigger: 'weekly_summary', data })
  }, [userId])
  return null
}
