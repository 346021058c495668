import { holdsWords } from '~/shared/ui/optionSearch'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { changeRow } from '~/shared/records/changeRow'
import { changesOf } from '~/shared/records/changesOf'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { taskWorkflowsQuery } from '~/shared/flow/tasks/projectTasksData'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { useForm } from '~/shared/records/useForm'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { Dialog } from '~/shared/ui/Dialog'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { TagInput } from '~/shared/ui/TagInput'
import { TextField } from '~/shared/ui/TextField'
import { GroupPicker } from '~/shared/people/GroupPicker'
import { prefixOf, projectColors } from './projects'
import { projectFoldersQuery, type Project } from '~/shared/flow/projects/projectsData'
import { useProjectRights } from '~/modules/work/services/useProjectRights'

type Props = { project?: Project; onClose: () => void; onSaved: (id: string) => void }

type Access = { isPrivate: boolean; people: string[]; addresses: string[]; groups: string[] }
const accessOf = ({ isPrivate, people, addresses, groups }: Access) =>
  JSON.stringify([isPrivate, isPrivate && [people, addresses, groups]])

/** In place of the id of one that others use as well. */
const ownWorkflow = 'own'

/** Makes a project, or changes how it is called, how it works and who may open it. */
export function ProjectDialog({ project, onClose, onSaved }: Props) {
  const { t } = useTranslation('work')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const people = useWorkspacePeople()
  const { data: workflows = [] } = useQuery(taskWorkflowsQuery(workspaceId))
  const { data: folders = [] } = useQuery(projectFoldersQuery(workspaceId))
  const allowsPrivate = useWorkspaceSettings().settings.allow_private_projects !== false
  // Where it lies, and who opens it.
  const mayPlace = useProjectRights()(project).canMove
  const sharing = jsonObject(project?.deadline_sharing ?? null)
  const [id] = useState(() => project?.id ?? crypto.randomUUID())
  const form = useForm(
    () => ({
      name: project?.name ?? '',
      color: project?.color ?? projectColors[0] ?? '',
      workflow_id: project?.workflow_id ?? null,
      folder: (project?.folder ? { value: project.folder.id, label: project.folder.name } : null) as Option | null,
      isPrivate: project?.visibility === 'private',
      people: project?.members.flatMap(({ user_id }) => user_id ?? []) ?? [],
      addresses: project?.members.flatMap(({ invited_email }) => invited_email ?? []) ?? [],
      groups: project?.groups.map(({ group_id }) => group_id) ?? [],
      mode: typeof sharing.mode === 'string' ? sharing.mode : 'off',
      audience: typeof sharing.audience === 'string' ? sharing.audience : 'workspace',
    }),
    ({ name, addresses }) => {
      const address = addresses.find((one) => !isEmail(one))
      return {
        name: !name.trim() && t('projectNameless', 'Give the project a name'),
        addresses: address !== undefined && t('wrongAddress', '“{{address}}” is no email address', { address }),
      }
    },
  )
  const { values: draft, change: set, field, check } = form
  const [opened] = useState(project)
  const [before] = useState(draft)
  const workflow_id = draft.workflow_id ?? workflows.find(({ is_default }) => is_default)?.id ?? workflows[0]?.id

  /** Begins with the statuses that the project would have had, and can then be changed alone. */
  async function makeWorkflow(name: string) {
    const from = project?.workflow_id ?? workflows.find(({ is_default }) => is_default)?.id ?? workflows[0]?.id ?? ''
    const request = { p_workflow_id: from, p_name: name, p_prefix: prefixOf(name) }
    const { data } = await backendClient.rpc('duplicate_task_workflow', request).throwOnError()
    set({ workflow_id: data })
    return data
  }

  const save = useMutation({
    mutationFn: async () => {
      let folder_id = draft.folder?.value ?? null
      if (draft.folder && !folders.some((folder) => folder.id === folder_id)) {
        const folder = { id: draft.folder.value, name: draft.folder.label, workspace_id: workspaceId }
        await backendClient.from('project_folders').upsert(folder).throwOnError()
        folder_id = folder.id
      }
      const isShared = sharing.mode === draft.mode && sharing.audience === draft.audience
      const name = draft.name.trim()
      const values = {
        name,
        color: draft.color,
        workflow_id: workflow_id === ownWorkflow ? await makeWorkflow(name) : workflow_id,
        folder_id,
        deadline_sharing: isShared
          ? project?.deadline_sharing
          : { mode: draft.mode, audience: draft.audience, enabled_by: userId },
      }
      // Only what was changed here: a colleague may have changed the rest meanwhile.
      if (opened) await changeRow('projects', id, changesOf<Partial<Project>>(values, opened))
      else {
        // Private from the first moment, before others hear of it.
        const visibility = draft.isPrivate ? 'private' : 'workspace'
        const row = { id, workspace_id: workspaceId, visibility, ...values }
        await backendClient.from('projects').upsert(row).throwOnError()
      }
      if (opened ? accessOf(draft) !== accessOf(before) : draft.isPrivate) {
        await backendClient
          .rpc('set_project_access', {
            p_project_id: id,
            p_visibility: draft.isPrivate ? 'private' : 'workspace',
            p_members: [
              ...draft.people.map((user_id) => ({ user_id })),
              ...draft.addresses.map((invited_email) => ({ invited_email })),
            ],
            p_group_ids: draft.groups,
          })
          .throwOnError()
      }
    },
    onSuccess: () => {
      onSaved(id)
      onClose()
    },
    onSettled: () => {
      for (const list of ['task-projects', 'task-workflows', 'project-folders', 'project-tasks'])
        void queryClient.invalidateQueries({ queryKey: [list] })
    },
    meta: { failureTitle: t('projectNotSaved', 'The project could not be saved') },
  })

  return (
    <Dialog
      title={project ? t('editProject', 'Edit project') : t('newProject', 'New Project')}
      onClose={onClose}
      action={{
        label: project ? t('work:save', 'Save') : t('createProject', 'Create project'),
        loading: save.isPending,
        onClick: () => check() && save.mutate(),
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="sm:col-span-2">
          <TextField {...field('name')} required label={t('projectName', 'Name')} />
        </div>
        <ColorPicker
          {...field('color')}
          label={t('color', 'Color')}
          swatches={projectColors.map((color) => ({ value: color, label: color }))}
        />
        <Select
          label={t('workflow', 'Workflow')}
          options={[
            ...workflows.map(({ id: value, name }) => ({ value, label: name })),
            { value: ownWorkflow, label: t('ownWorkflow', 'One of its own') },
          ]}
          value={workflow_id}
          onChange={(next) => set({ workflow_id: next })}
        />
        {mayPlace && (
          <div className="sm:col-span-2">
            <RecordPicker
              {...field('folder')}
              label={t('folder', 'Folder')}
              placeholder={t('noFolder', 'No folder')}
              find={async (text) =>
                folders
                  .filter(({ name }) => holdsWords(name, text))
                  .map(({ id: value, name }) => ({ value, label: name }))
              }
              onCreate={(label) => set({ folder: { value: crypto.randomUUID(), label } })}
            />
          </div>
        )}
        <Select
          {...field('mode')}
          label={t('deadlines', 'Deadlines in the calendar')}
          options={[
            { value: 'off', label: t('deadlinesOff', 'None') },
            { value: 'mine', label: t('deadlinesMine', 'Only each person’s own') },
            { value: 'all', label: t('deadlinesAll', 'All') },
          ]}
        />
        {draft.mode !== 'off' && (
          <Select
            {...field('audience')}
            label={t('deadlinesFor', 'Shown to')}
            options={[
              { value: 'me', label: t('deadlinesForMe', 'Only me') },
              { value: 'workspace', label: t('deadlinesForAll', 'Everyone') },
            ]}
          />
        )}
        {mayPlace && (allowsPrivate || project?.visibility === 'private') && (
          <div className="sm:col-span-2">
            <Switch
              {...field('isPrivate')}
              label={t('privateProject', 'Private project')}
              help={t('privateMeaning', 'Only you and those you name can find it and its tasks')}
            />
          </div>
        )}
        {mayPlace && draft.isPrivate && (
          <div className="grid gap-4 sm:col-span-2">
            <PersonPicker
              {...field('people')}
              multiple
              label={t('accessPeople', 'People')}
              people={people.filter((person) => person.id !== (project ? project.created_by : userId))}
            />
            <GroupPicker {...field('groups')} label={t('groups', 'Groups')} />
            <TagInput
              {...field('addresses', 'at once')}
              label={t('accessAddresses', 'Email addresses')}
              help={t('accessAddressesHelp', 'For colleagues who have not joined yet')}
            />
          </div>
        )}
      </div>
    </Dialog>
  )
}
