import type { Translate } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { askYesOrNo } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'

/** Nothing happened in the product while a timer ran that has just stopped: the person says whether it was work, and managers see that. Closing the question says neither. */
export async function askAboutIdleTimer(workspaceId: string, t: Translate): Promise<void> {
  const { data } = await backendClient.rpc('idle_timer', { p_workspace_id: workspaceId })
  const [idle] = data ?? []
  if (!idle) return
  const isReal = await askYesOrNo({
    title: t('time:idleQuestion.title', 'Was this real work?'),
    text: t(
      'time:idleQuestion.text',
      'Nothing happened in the product for the {{minutes}} minutes that your timer ran. Your manager sees your answer. If it wasn’t work, please correct the hours under My time.',
      { minutes: Math.round(idle.duration_seconds / 60) },
    ),
    action: t('time:idleQuestion.yes', 'Yes, it was work'),
    no: t('time:idleQuestion.no', 'No, it wasn’t'),
    danger: false,
  })
  if (isReal === undefined) return
  const { error } = await backendClient.rpc('answer_idle_timer', { p_entry_id: idle.id, p_is_real_work: isReal })
  if (error) showToast({ kind: 'error', title: t('time:idleQuestion.notSaved', 'Your answer could not be saved') })
}
