/*
 * Edits a goal or sets a new one in the same form, depending on whether a goal is passed in. The
 * form checks the title first, and then the mutation writes the whole row with an upsert, so both
 * cases share one path. Afterwards the goals are refreshed and the dialog closes.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { goalTypes } from '~/modules/people/onboarding/onboarding'
import type { Goal } from '~/modules/people/onboarding/onboardingData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useCaller } from '~/shared/records/useCaller'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  employeeId: string
  /** Where their page doesn't say whose goal it is. */
  name?: string
  /**
   * Given when an existing goal is edited. It fills the form, supplies the id and decides the
   * wording of the action.
   */
  goal?: Goal
  onClose: () => void
}

/** What somebody is to reach, with a figure and a day. */
export function GoalDialog({ employeeId, name, goal, onClose }: Props) {
  const { t } = useTranslation('journeys')
  const refresh = useTableRefresh()
  const caller = useCaller()
  // Kept in state so that a new goal has the same id across renders. If a save reaches the table
  // but its answer is lost, trying again updates that row and doesn't add a second goal.
  const [id] = useState(() => goal?.id ?? crypto.randomUUID())
  // The check yields a message for a blank title and false otherwise: “  ” trims to nothing and is
  // refused, “Kiln” passes. The other fields may stay empty.
  const form = useForm(
    {
      title: goal?.title ?? '',
      goal_type: goal?.goal_type ?? 'performance',
      description: goal?.description ?? '',
      target_value: goal?.target_value ?? null,
      unit: goal?.unit ?? '',
      due_date: goal?.due_date ?? null,
    },
    ({ title }) => ({ title: !title.trim() && t('goal.nameless', 'Say what the goal is') }),
  )
  const { values, field } = form
  const save = useMutation({
    mutationFn: async () => {
      // The spread has to come first: the trimmed title, the kind and the ids then replace
      // whatever it holds under the same names.
      const row = {
        ...writtenValues(values),
        title: values.title.trim(),
        goal_type: values.goal_type,
        id,
        workspace_id: caller().workspaceId,
        employee_id: employeeId,
      }
      await backendClient.from('employee_goals').upsert(row).throwOnError()
    },
    onSuccess: async () => {
      // Only a new goal is announced; an edit ends with the dialog closing.
      if (!goal) showToast({ title: t('goal.saved', 'Goal set') })
      await refresh('employee_goals')
      onClose()
    },
    meta: { failureTitle: t('goal.failed', 'The goal could not be saved') },
  })
  return (
    <Dialog
      title={name ? t('goal.for', 'A goal for {{name}}', { name }) : t('goal.title', 'Goal')}
      onClose={onClose}
      action={{
        label: goal ? t('common:saveChanges', 'Save changes') : t('goal.save', 'Set goal'),
        loading: save.isPending,
        // A failed check stops here, so nothing is sent and the dialog stays open.
        onClick: () => form.check() && save.mutate(),
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="sm:col-span-2">
          <TextField
            {...field('title')}
            required
            label={t('goal.title', 'Goal')}
            placeholder={t('goal.example', 'Fires the large kiln alone')}
          />
        </div>
        <Select {...field('goal_type')} label={t('goal.type', 'Kind')} options={useTextOptions(goalTypes)} />
        <NumberField {...field('target_value')} label={t('goal.target', 'Target')} />
        <TextField {...field('unit')} label={t('goal.unit', 'Unit')} placeholder={t('goal.unitExample', 'firings')} />
        <DatePicker {...field('due_date')} label={t('goal.until', 'Due date')} />
        <div className="sm:col-span-2">
          <Textarea {...field('description')} rows={3} label={t('goal.description', 'How it can be reached')} />
        </div>
      </div>
    </Dialog>
  )
}
