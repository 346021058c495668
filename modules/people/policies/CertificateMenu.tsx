/*
 * Offers two actions on a training record: sending its holder a notification about the expiry, and
 * deleting it after a confirmation. The days left until expiry set how urgent the notification
 * looks. Each action is its own mutation, and the menu shows itself as loading while a reminder is
 * on its way.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { BellRing, Trash2 } from 'lucide-react'
import type { TrainingRecord } from '~/modules/people/services/policies'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { deleteRow } from '~/shared/records/changeRow'
import { useCaller } from '~/shared/records/useCaller'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { showToast } from '~/shared/ui/showToast'
import { useToday } from '~/shared/ui/useToday'

/** Reminds the person of a certificate, or deletes it. */
export function CertificateMenu({ record }: { record: TrainingRecord }) {
  const { t } = useTranslation('policies')
  const queryClient = useQueryClient()
  const refresh = useTableRefresh()
  const caller = useCaller()
  const today = useToday()
  const { id, title, expiry_date, employee } = record
  // Whole days from today to the expiry. Seven days ahead gives 7, so priority is "high" and
  // severity "info"; on the day itself it is 0 and severity turns to "warning"; eight days ahead
  // stays "normal". Without an expiry the result is Infinity, which meets neither limit.
  const days = expiry_date ? Math.round((Date.parse(expiry_date) - Date.parse(today)) / 86_400_000) : Infinity
  const remind = useMutation({
    mutationFn: async (user_id: string) => {
      const { workspaceId: workspace_id, userId: source_user_id } = caller()
      await backendClient
        .from('notifications')
        .insert({
          user_id,
          workspace_id,
          source_user_id,
          type: 'certification_expiring',
          priority: days <= 7 ? 'high' : 'normal',
          severity: days <= 0 ? 'warning' : 'info',
          title: 'Certification expiring soon',
          message: `Your "${title}" certification expires on ${expiry_date}.`,
          related_entity_type: 'training_record',
          related_entity_id: id,
          app_slug: 'hr',
          link: '/ops/member/certifications',
        })
        .throwOnError()
    },
    onSuccess: () => {
      showToast({ title: t('reminder.sent', 'Reminder sent') })
      // The list of notifications is marked stale without waiting for it, so the reminder counts
      // as done at once.
      void queryClient.invalidateQueries({ queryKey: ['omnar-notifications'] })
    },
    // The failure is shown here because the text includes the reason; meta carries a flag instead
    // of the failureTitle that the deletion uses.
    onError: (error) =>
      showToast({
        kind: 'error',
        title: t('reminder.failed', 'Failed to send reminder: {{message}}', { message: reasonOf(error) }),
      }),
    meta: { tellsFailure: true },
  })
  const remove = useMutation({
    mutationFn: () => deleteRow('training_records', id),
    onSuccess: () => refresh('training_records'),
    meta: { failureTitle: t('certificate.notDeleted', 'The certificate could not be deleted') },
  })
  // Nothing is deleted until the question is answered with yes. The text names both certificate
  // and person, since several people may hold one of the same name.
  const ask = async () => {
    const isSure = await askToConfirm({
      title: t('certificate.deleteTitle', 'Delete “{{name}}” of {{person}}?', {
        name: title,
        person: employee.legal_name,
      }),
      text: t('certificate.deleteText', 'This cannot be undone.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    if (isSure) remove.mutate()
  }
  return (
    <MoreMenu
      name={title}
      loading={remind.isPending}
      entries={[
        expiry_date !== null && {
          label: t('reminder.send', 'Notify the employee'),
          text: employee.user_id ? undefined : t('reminder.noAccount', 'Employee has no self-service account yet'),
          icon: BellRing,
          disabled: !employee.user_id,
          // Notifications are addressed to a user account, not to an employee. The entry is
          // disabled without one, and this check also narrows the type, so that mutate gets a real
          // id. Records without an expiry do not show the entry at all.
          onSelect: () => employee.user_id && remind.mutate(employee.user_id),
        },
        'line',
        { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void ask() },
      ]}
    />
  )
}
