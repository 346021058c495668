/*
 * Edits the workspace's reminder rules in a dialog. The stored rules are copied into local state,
 * where rows are added, changed and removed without touching the server. Saving sends the whole
 * list in one call, then has the workspace queries refreshed and closes the dialog. Closing
 * without saving drops the edits.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { backendClient } from '~/packages/db/backendClient'
import { useCaller } from '~/shared/records/useCaller'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { readRules, reminderCategories, reminderTriggers, type ReminderRule } from './reminderRules'

/**
 * A complete rule from the start, so a fresh row can be saved as it is: compliance, 14 days before
 * the due date, active. The id is made here because rows need one before any save, both as React
 * key and to find the rule to change or remove.
 */
const newRule = (): ReminderRule => ({
  id: crypto.randomUUID(),
  category: 'compliance',
  trigger: 'before_due',
  days: 14,
  is_active: true,
})

/** When people are reminded by themselves. The server looks every day. */
export function ReminderRules({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('policies')
  const queryClient = useQueryClient()
  const caller = useCaller()
  const { settings } = useWorkspaceSettings()
  // The stored rules are read once, when the dialog mounts. Settings that arrive or change later
  // do not overwrite what is being edited, but they do not show up here either.
  const [rules, setRules] = useState(() => readRules(settings.hr_reminder_rules))
  const categories = useTextOptions(reminderCategories)
  const triggers = useTextOptions(reminderTriggers)
  // Sends each rule in the list, changed or not; a removed one is simply no longer in it.
  // throwOnError matters because the client otherwise returns a database error as part of its
  // result, and the mutation would count as a success and close the dialog.
  const save = useMutation({
    mutationFn: async () => {
      await backendClient
        .rpc('save_reminder_rules', { p_workspace_id: caller().workspaceId, p_rules: rules })
        .throwOnError()
    },
    // Marks the queries whose key starts with "workspaces" as stale and waits for the active ones
    // to load again. Only then does the dialog close, and the button shows loading until that
    // point.
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['workspaces'] })
      onClose()
    },
    meta: { failureTitle: t('rule.notSaved', 'The reminders could not be saved') },
  })
  // Merges the given fields into the rule with that id and leaves the others as they are: { days:
  // 7 } on a rule with 14 days changes nothing but the days. Working from the state before keeps
  // two quick changes from undoing each other, and is_active, which has no field here, survives by
  // the spread.
  const change = (id: string, changes: Partial<ReminderRule>) =>
    setRules((before) => before.map((rule) => (rule.id === id ? { ...rule, ...changes } : rule)))
  // Days are whole numbers from 0 to 365, and a cleared field counts as 0. With the trigger
  // "on_event" the field is disabled, but the number stays in the rule, so it is there again when
  // another trigger is chosen.
  return (
    <Dialog
      size="lg"
      title={t('rule.title', 'Reminders')}
      text={t(
        'rule.text',
        'People are reminded of their own certificates and policies, HR of contracts, leave and pay runs, and those who manage money of bills.',
      )}
      onClose={onClose}
      action={{ label: t('common:saveChanges', 'Save changes'), loading: save.isPending, onClick: () => save.mutate() }}
    >
      <div className="grid justify-items-start gap-3">
        {rules.map((rule) => (
          <div
            key={rule.id}
            className="grid w-full grid-cols-[1fr_auto] items-end gap-3 sm:grid-cols-[1fr_1fr_8rem_auto]"
          >
            <Select
              label={t('rule.about', 'About')}
              options={categories}
              value={rule.category}
              onChange={(category) => change(rule.id, { category })}
            />
            <span className="col-start-1 sm:col-start-2">
              <Select
                label={t('rule.when', 'When')}
                options={triggers}
                value={rule.trigger}
                onChange={(trigger) => change(rule.id, { trigger })}
              />
            </span>
            <span className="col-start-1 sm:col-start-3">
              <NumberField
                label={t('rule.days', 'Days before')}
                min={0}
                max={365}
                decimals={0}
                value={rule.days}
                disabled={rule.trigger === 'on_event'}
                onChange={(days) => change(rule.id, { days: days ?? 0 })}
              />
            </span>
            <IconButton
              icon={Trash2}
              label={t('rule.remove', 'Remove reminder')}
              onClick={() => setRules((before) => before.filter(({ id }) => id !== rule.id))}
            />
          </div>
        ))}
        <Button icon={Plus} onClick={() => setRules((before) => [...before, newRule()])}>
          {t('rule.add', 'Add reminder')}
        </Button>
      </div>
    </Dialog>
  )
}
