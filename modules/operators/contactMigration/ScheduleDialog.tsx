/*
 * Edits one sync schedule, or creates one when none is passed. The form starts from `formOf`, is
 * judged as a whole by `scheduleProblem`, and is saved only when that finds nothing. The workspace
 * can be picked only for a new schedule; for an existing one it stays fixed and its name becomes
 * the title. Picking another conflict policy clears the overwrite confirmation, so a tick given
 * earlier never carries over to a later choice of `source_wins`.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { Problem } from '~/shared/ui/Problem'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Switch } from '~/shared/ui/Switch'
import { conflictPolicies, dataTypes, scheduleProblem, type ScheduleForm } from './contactMigration'
import {
  findMigratedWorkspaces,
  saveSyncSchedule,
  schedulesQuery,
  type MigratedWorkspace,
  type SyncSchedule,
} from './syncSchedules'

/**
 * Hours between runs, from hourly to weekly (168 = 7 × 24).
 */
const intervals = [1, 6, 12, 24, 168]

/**
 * Turns a stored schedule into form values; without one, the form starts enabled, every 24 hours,
 * with all data types and `here_wins`. The schedule stores phases, not types, so a type counts as
 * selected only if all its phases are present: with phases a and b, a schedule holding only a
 * leaves it unticked. The confirmation starts as false even for a stored `source_wins`, so saving
 * such a schedule again needs a new tick.
 */
const formOf = (schedule: SyncSchedule | undefined): ScheduleForm => ({
  workspaceId: schedule?.workspace_id ?? '',
  region: schedule?.region,
  name: schedule?.workspace_name ?? '',
  legacyWorkspaceId: schedule?.legacy_workspace_id,
  enabled: schedule?.enabled ?? true,
  intervalHours: schedule?.interval_hours ?? 24,
  selectedTypes: schedule
    ? Object.keys(dataTypes).filter((type) => dataTypes[type]!.phases.every((phase) => schedule.phases.includes(phase)))
    : Object.keys(dataTypes),
  conflictPolicy: schedule?.conflict_policy ?? 'here_wins',
  isOverwriteConfirmed: false,
})

/** What of a workspace is kept in step, how often, and who wins where both sides have changed. */
export function ScheduleDialog({ schedule, onClose }: { schedule?: SyncSchedule; onClose: () => void }) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  // Any problem is filed under `workspaceId`, even one about the data types or the confirmation.
  // That is enough to hold back the save; the wording appears at the foot of the dialog.
  const {
    values: form,
    change,
    check,
    isTried,
  } = useForm(
    () => formOf(schedule),
    (values) => ({ workspaceId: scheduleProblem(values) }),
  )
  // Keeps the full record of each workspace found so far, across searches, because the picker
  // hands back only an option while the form also needs region and legacy id. A ref is enough, as
  // nothing on screen depends on it.
  const found = useRef(new Map<string, MigratedWorkspace>())
  const save = useMutation({
    mutationFn: saveSyncSchedule,
    meta: { failureTitle: t('migration.notSaved', 'The schedule could not be saved') },
    // Runs only after a successful save, so a failure leaves the dialog open with the entries
    // intact. Invalidating the query makes the list behind it read the new state.
    onSuccess: async () => {
      onClose()
      showToast({ title: t('migration.scheduleSaved', 'Schedule saved') })
      await queryClient.invalidateQueries({ queryKey: schedulesQuery.queryKey })
    },
  })
  // Passes on the abort signal, so that a search can be cancelled, and records the results before
  // returning them: `choose` can then look up whichever option is picked.
  const find = async (text: string, signal: AbortSignal) => {
    const workspaces = await findMigratedWorkspaces(text, signal)
    for (const workspace of workspaces) found.current.set(workspace.workspace_id, workspace)
    return workspaces.map(({ workspace_id, name, legacy_email }) => ({
      value: workspace_id,
      label: name,
      note: legacy_email,
    }))
  }
  // Sets all four workspace fields together, so that region and legacy id never remain from an
  // earlier choice. Clearing the picker gives an empty id, which finds nothing and empties the
  // rest.
  const choose = (id = '') => {
    const workspace = found.current.get(id)
    change({
      workspaceId: id,
      region: workspace?.region,
      name: workspace?.name ?? '',
      legacyWorkspaceId: workspace?.legacy_workspace_id,
    })
  }
  const toggle = (type: string, isOn: boolean) =>
    change({ selectedTypes: isOn ? [...form.selectedTypes, type] : form.selectedTypes.filter((one) => one !== type) })
  // The keys must match the messages of `scheduleProblem` letter for letter, since they are used
  // to look up the translation. A message without an entry, such as the one about an unresolved
  // region, falls back to "Choose a workspace from the list".
  const problems: Record<string, string> = {
    'Pick or enter a workspace id': t('migration.pickWorkspace', 'Choose a workspace'),
    'Select at least one data type': t('migration.pickType', 'Choose at least one'),
    'Confirm the overwrite warning first': t(
      'migration.confirmFirst',
      'Confirm that changes made here are overwritten',
    ),
  }
  // Worked out anew on each render once `isTried` is set, so the message changes or disappears
  // while the form is being corrected.
  const problem = isTried ? scheduleProblem(form) : undefined
  return (
    <Dialog
      title={schedule ? (schedule.workspace_name ?? '') : t('migration.newSchedule', 'Keep a workspace in sync')}
      onClose={onClose}
      action={{
        label: t('common:save', 'Save'),
        loading: save.isPending,
        onClick: () => {
          if (check()) save.mutate(form)
        },
      }}
    >
      <div className="grid gap-5">
        {!schedule && (
          <RecordPicker
            label={t('migration.workspace', 'Workspace')}
            find={find}
            value={form.workspaceId ? { value: form.workspaceId, label: form.name } : null}
            onChange={(option) => choose(option?.value)}
          />
        )}
        <fieldset className="grid gap-2.5">
          <legend className="mb-2 text-sm font-medium">{t('migration.what', 'What to bring over')}</legend>
          {Object.entries(dataTypes).map(([type, { label }]) => (
            <Checkbox
              key={type}
              label={t(label.key, label.english)}
              value={form.selectedTypes.includes(type)}
              onChange={(isOn) => toggle(type, isOn)}
            />
          ))}
        </fieldset>
        <Select
          label={t('migration.howOften', 'How often')}
          options={intervals.map((hours) => ({
            value: String(hours),
            label: t('migration.every', 'Every {{hours}} h', { hours }),
          }))}
          value={String(form.intervalHours)}
          onChange={(hours) => change({ intervalHours: Number(hours) })}
        />
        <RadioGroup
          label={t('migration.conflict', 'When a file was changed on both sides')}
          options={conflictPolicies.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
          value={form.conflictPolicy}
          onChange={(conflictPolicy) => change({ conflictPolicy, isOverwriteConfirmed: false })}
        />
        {form.conflictPolicy === 'source_wins' && (
          <Checkbox
            label={t('migration.overwrite', 'Overwrite changes that people made here')}
            help={t('migration.overwriteText', 'Earlier versions of each file are kept.')}
            value={form.isOverwriteConfirmed}
            onChange={(isOverwriteConfirmed) => change({ isOverwriteConfirmed })}
          />
        )}
        <Switch label={t('migration.on', 'On')} value={form.enabled} onChange={(enabled) => change({ enabled })} />
        {problem && (
          <Problem>{problems[problem] ?? t('migration.unknownRegion', 'Choose a workspace from the list')}</Problem>
        )}
      </div>
    </Dialog>
  )
}
