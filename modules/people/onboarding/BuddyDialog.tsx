/*
 * Lets somebody pick an employee and stores them as the buddy of one new hire. The choice lives in
 * local state until the action is pressed; after saving, the assignments are refreshed and the
 * dialog closes.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { EmployeePicker } from '~/shared/people/EmployeePicker'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useCaller } from '~/shared/records/useCaller'
import { Dialog } from '~/shared/ui/Dialog'
import type { Option } from '~/shared/ui/options'
import type { NewHire } from './onboarding'

/** Gives a new colleague somebody whom they can ask anything. */
export function BuddyDialog({ hire, onClose }: { hire: NewHire; onClose: () => void }) {
  const { t } = useTranslation('journeys')
  const refresh = useTableRefresh()
  const caller = useCaller()
  const [buddy, setBuddy] = useState<Option | null>(null)
  const save = useMutation({
    mutationFn: async (buddy_id: string) => {
      // The conflict on new_hire_id keeps one row per hire: choosing B and later C leaves a single
      // row with C.
      await backendClient
        .from('buddy_assignments')
        .upsert({ workspace_id: caller().workspaceId, new_hire_id: hire.id, buddy_id }, { onConflict: 'new_hire_id' })
        .throwOnError()
    },
    onSuccess: async () => {
      // Awaited, so the button goes on loading during the refresh and the dialog closes after it.
      await refresh('buddy_assignments')
      onClose()
    },
    meta: { failureTitle: t('buddy.failed', 'The buddy could not be saved') },
  })
  return (
    <Dialog
      size="sm"
      title={t('buddy.for', 'A buddy for {{name}}', { name: hire.name })}
      onClose={onClose}
      action={{
        label: t('buddy.save', 'Choose buddy'),
        loading: save.isPending,
        disabled: !buddy,
        // The action is disabled without a choice; the test also narrows the type for the call.
        onClick: () => buddy && save.mutate(buddy.value),
      }}
    >
      <EmployeePicker label={t('buddy.who', 'Employee')} value={buddy} onChange={setBuddy} without={hire.id} />
    </Dialog>
  )
}
