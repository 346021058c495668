import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import { writeMoment } from '~/shared/ui/times'
import {
  campaignQueries,
  continueCampaign,
  pauseCampaign,
  startCampaign,
  type Campaign,
} from '~/modules/growth/campaigns/campaignsData'
import { useNumber } from '~/modules/growth/campaigns/useNumber'
import type { Speed } from './SpeedFields'

/** Sending, stopping and going on. Whoever comes second hears who began. */
export function useStart({ id }: Pick<Campaign, 'id'>) {
  const { t, i18n } = useTranslation('marketing')
  const { number } = useNumber()
  const { members } = useWorkspaceMembers()
  const queryClient = useQueryClient()
  const onSettled = () =>
    Promise.all(campaignQueries.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  const start = useMutation({
    mutationFn: ({
      batch_size,
      send_rate_per_sec,
      personalization_enabled,
      scheduled_at,
    }: Speed & { scheduled_at?: string }) =>
      startCampaign({ campaign_id: id, batch_size, send_rate_per_sec, personalization_enabled, scheduled_at }),
    onSuccess: (answer) => {
      if (!answer.is_begun) {
        const name = members.find(({ user_id }) => user_id === answer.started_by)?.display_name ?? '—'
        const moment = answer.started_at ? writeMoment(answer.started_at, i18n.language) : ''
        showToast({ kind: 'info', title: t('startedBy', 'Already started by {{name}}, {{moment}}', { name, moment }) })
      } else if (answer.status === 'scheduled')
        showToast({ title: t('i18n.campaignScheduledToast', 'Campaign scheduled.') })
      else {
        const title = t('i18n.campaignQueuedToast', '{{count}} recipients queued.', {
          count: answer.queued,
          replace: { count: number(answer.queued) },
        })
        showToast({ title })
      }
    },
    onSettled,
    meta: { failureTitle: t('i18n.failedToQueueCampaign', 'Failed to queue campaign') },
  })
  const pause = useMutation({
    mutationFn: () => pauseCampaign(id),
    onSettled,
    meta: { failureTitle: t('notPaused', 'The campaign could not be stopped') },
  })
  const goOn = useMutation({
    mutationFn: () => continueCampaign(id),
    onSettled,
    meta: { failureTitle: t('notContinued', 'The campaign could not go on') },
  })
  return {
    isStarting: start.isPending,
    start: (speed: Speed & { scheduled_at?: string }) =>
      start.mutateAsync(speed).then(
        () => true,
        () => false,
      ),
    pause: () => pause.mutateAsync().catch(() => undefined),
    goOn: () => goOn.mutateAsync().catch(() => undefined),
  }
}
