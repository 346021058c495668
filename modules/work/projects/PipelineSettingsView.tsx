import { useQuery } from '@tanstack/react-query'
import { Copy, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusMark } from '~/shared/flow/projects/StatusMark'
import { roleLabels } from '~/packages/core/rights/roles'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { TaskStatus, TaskWorkflow } from '~/shared/flow/tasks/projectTask'
import { taskWorkflowsQuery } from '~/shared/flow/tasks/projectTasksData'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { Dialog } from '~/shared/ui/Dialog'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { Tag } from '~/shared/ui/Tag'
import { TextField } from '~/shared/ui/TextField'
import { useWorkflowChanges } from './useWorkflowChanges'

type Opened =
  | { kind: 'workflow'; workflow?: TaskWorkflow }
  | { kind: 'status'; workflow: TaskWorkflow; status?: TaskStatus; place: number }
  | { kind: 'deleteStatus'; workflow: TaskWorkflow; status: TaskStatus }

/** The workflows of the workspace, each with its statuses in their order. */
export function PipelineSettingsView({ canEdit }: { canEdit: boolean }) {
  const { t } = useTranslation('work')
  const query = useQuery(taskWorkflowsQuery(useWorkspaceId()))
  const [opened, setOpened] = useState<Opened>()
  const close = () => setOpened(undefined)
  return (
    <QueryView query={query} size="panel" errorTitle={t('settings.failed', 'Workflows could not be loaded')}>
      {(workflows) => (
        <div className="grid gap-4">
          {workflows.map((workflow) => (
            <WorkflowCard
              key={workflow.id}
              workflow={workflow}
              canEdit={canEdit}
              isLast={workflows.length === 1}
              onOpen={setOpened}
            />
          ))}
          {canEdit && (
            <div>
              <Button icon={Plus} onClick={() => setOpened({ kind: 'workflow' })}>
                {t('settings.newWorkflow', 'New Workflow')}
              </Button>
            </div>
          )}
          {opened?.kind === 'workflow' && <WorkflowDialog workflow={opened.workflow} onClose={close} />}
          {opened?.kind === 'status' && <StatusDialog {...opened} onClose={close} />}
          {opened?.kind === 'deleteStatus' && <DeleteStatus {...opened} onClose={close} />}
        </div>
      )}
    </QueryView>
  )
}

type CardProps = { workflow: TaskWorkflow; canEdit: boolean; isLast: boolean; onOpen: (opened: Opened) => void }

function WorkflowCard({ workflow, canEdit, isLast, onOpen }: CardProps) {
  const { t } = useTranslation('work')
  const change = useWorkflowChanges()
  const { id, name, prefix, statuses } = workflow
  const remove = async () => {
    const isSure = await askToConfirm({
      title: t('settings.deleteWorkflow', 'Delete “{{name}}”?', { name }),
      text: t('settings.deleteWorkflowText', 'Its projects go on with the first workflow'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    if (isSure) change.mutate({ kind: 'delete', id })
  }
  return (
    <Card
      title={prefix ? `${name} · ${prefix}` : name}
      actions={
        canEdit && (
          <MoreMenu
            name={name}
            entries={[
              {
                label: t('settings.rename', 'Rename'),
                icon: Pencil,
                onSelect: () => onOpen({ kind: 'workflow', workflow }),
              },
              {
                label: t('settings.duplicate', 'Duplicate'),
                icon: Copy,
                onSelect: () =>
                  change.mutate({ kind: 'duplicate', id, name: t('settings.copyOf', '{{name}} (copy)', { name }) }),
              },
              'line',
              !isLast && {
                label: t('common:delete', 'Delete'),
                icon: Trash2,
                danger: true,
                onSelect: () => void remove(),
              },
            ]}
          />
        )
      }
    >
      <ul className="border-t">
        {statuses.map((status, index) => (
          <li key={status.id} className="flex h-10 items-center gap-2 border-b ps-4 pe-2 text-sm last:border-0">
            <StatusMark color={status.color} />
            <span className="min-w-0 truncate">{status.name}</span>
            {status.is_done && <Tag color="green">{t('settings.endsTask', 'Ends the task')}</Tag>}
            {status.requires_approval && <Tag color="amber">{t('settings.needsApproval', 'Needs approval')}</Tag>}
            <span className="flex-1" />
            {canEdit && (
              <MoreMenu
                name={status.name}
                size="sm"
                entries={[
                  {
                    label: t('settings.editStatus', 'Edit status'),
                    icon: Pencil,
                    onSelect: () => onOpen({ kind: 'status', workflow, status, place: index }),
                  },
                  {
                    label: t('settings.insertAfter', 'Add status below'),
                    icon: Plus,
                    onSelect: () => onOpen({ kind: 'status', workflow, place: index + 1 }),
                  },
                  'line',
                  statuses.length > 1 && {
                    label: t('common:delete', 'Delete'),
                    icon: Trash2,
                    danger: true,
                    onSelect: () => onOpen({ kind: 'deleteStatus', workflow, status }),
                  },
                ]}
              />
            )}
          </li>
        ))}
      </ul>
    </Card>
  )
}

function WorkflowDialog({ workflow, onClose }: { workflow?: TaskWorkflow; onClose: () => void }) {
  const { t } = useTranslation('work')
  const change = useWorkflowChanges()
  const [name, setName] = useState(workflow?.name ?? '')
  const [prefix, setPrefix] = useState(workflow?.prefix ?? '')
  const save = () => {
    const values = { name: name.trim(), prefix: prefix.trim().toUpperCase() || null }
    change.mutate(workflow ? { kind: 'update', id: workflow.id, values } : { kind: 'create', name: name.trim() }, {
      onSuccess: onClose,
    })
  }
  return (
    <Dialog
      size="sm"
      title={workflow ? t('settings.rename', 'Rename') : t('settings.newWorkflow', 'New Workflow')}
      onClose={onClose}
      action={{
        label: workflow ? t('save', 'Save') : t('common:createAlone', 'Create'),
        onClick: save,
        loading: change.isPending,
        disabled: !name.trim(),
      }}
    >
      <div className="grid gap-4">
        <TextField required label={t('projectName', 'Name')} value={name} onChange={setName} />
        {workflow && (
          <TextField
            label={t('settings.prefix', 'Letters before task numbers')}
            maxLength={6}
            value={prefix}
            onChange={setPrefix}
          />
        )}
      </div>
    </Dialog>
  )
}

type StatusProps = { workflow: TaskWorkflow; status?: TaskStatus; place: number; onClose: () => void }

function StatusDialog({ workflow, status, place, onClose }: StatusProps) {
  const { t } = useTranslation('work')
  const change = useWorkflowChanges()
  const [draft, setDraft] = useState<TaskStatus>(
    () =>
      status ?? {
        id: crypto.randomUUID(),
        name: '',
        color: '#3b82f6',
        sort_order: place,
        is_done: false,
        requires_approval: false,
      },
  )
  const set = (values: Partial<TaskStatus>) => setDraft((before) => ({ ...before, ...values }))
  const save = () => {
    const next = { ...draft, name: draft.name.trim() }
    const after = workflow.statuses[place - 1]?.id
    change.mutate(
      status ? { kind: 'updateStatus', status: next } : { kind: 'addStatus', workflow, status: next, after },
      { onSuccess: onClose },
    )
  }
  return (
    <Dialog
      size="sm"
      title={status ? t('settings.editStatus', 'Edit status') : t('settings.newStatus', 'New status')}
      onClose={onClose}
      action={{
        label: status ? t('save', 'Save') : t('common:createAlone', 'Create'),
        onClick: save,
        loading: change.isPending,
        disabled: !draft.name.trim(),
      }}
    >
      <div className="grid gap-4">
        <TextField required label={t('projectName', 'Name')} value={draft.name} onChange={(name) => set({ name })} />
        <ColorPicker
          label={t('color', 'Color')}
          value={draft.color ?? '#6b7280'}
          onChange={(color) => set({ color })}
        />
        <Switch
          label={t('settings.endsTask', 'Ends the task')}
          value={draft.is_done === true}
          onChange={(is_done) => set({ is_done })}
        />
        <Switch
          label={t('settings.needsApproval', 'Needs approval')}
          value={draft.requires_approval === true}
          onChange={(requires_approval) => set({ requires_approval })}
        />
        {draft.requires_approval && (
          <MultiSelect
            label={t('settings.approvedBy', 'Approved by')}
            help={t('settings.approvedByHelp', 'Whoever a task names as approver comes first')}
            placeholder={t('settings.administrators', 'Administrators')}
            options={Object.entries(roleLabels).map(([value, label]) => ({
              value,
              label: t(label.key, label.english),
            }))}
            value={draft.approval_roles ?? []}
            onChange={(approval_roles) => set({ approval_roles })}
          />
        )}
      </div>
    </Dialog>
  )
}

type DeleteProps = { workflow: TaskWorkflow; status: TaskStatus; onClose: () => void }

/** Tasks never lose their place: whoever deletes a status says where they go. */
function DeleteStatus({ workflow, status, onClose }: DeleteProps) {
  const { t } = useTranslation('work')
  const change = useWorkflowChanges()
  const others = workflow.statuses.filter(({ id }) => id !== status.id)
  const [moveTo, setMoveTo] = useState(others[0]?.id ?? '')
  return (
    <Dialog
      size="sm"
      title={t('settings.deleteWorkflow', 'Delete “{{name}}”?', { name: status.name })}
      onClose={onClose}
      action={{
        label: t('common:delete', 'Delete'),
        danger: true,
        loading: change.isPending,
        onClick: () => change.mutate({ kind: 'deleteStatus', id: status.id, moveTo }, { onSuccess: onClose }),
      }}
    >
      <Select
        label={t('settings.moveTasks', 'Move its tasks to')}
        options={others.map(({ id, name, color }) => ({ value: id, label: name, mark: <StatusMark color={color} /> }))}
        value={moveTo}
        onChange={setMoveTo}
      />
    </Dialog>
  )
}
