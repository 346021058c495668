import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AttachmentsField } from '~/shared/flow/tasks/AttachmentsField'
import type { ProjectTask } from '~/shared/flow/tasks/projectTask'
import { useAttachments, type Attachment } from '~/shared/flow/tasks/useAttachments'
import { storeRecord } from '~/shared/records/storeRecords'
import { useCaller } from '~/shared/records/useCaller'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import type { Option } from '~/shared/ui/options'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { safeLink } from '~/shared/ui/safeLink'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { GroupPicker } from '~/shared/people/GroupPicker'
import { usePriorities } from '~/shared/flow/tasks/usePriorities'
import { assetTypes, buildAssetRequestTask, requestKinds, type RequestKind } from './assetRequests'
import { findNamed, nameQuery, type AssetRequestEntry } from './assetRequestsData'

const empty = {
  title: '',
  description: '',
  kind: 'new_asset' as RequestKind,
  type: null as string | null,
  day: null as string | null,
  priority: 'medium',
  formats: [] as string[],
  links: [] as string[],
  groups: [] as string[],
  asset: null as Option | null,
  template: null as Option | null,
  collection: null as Option | null,
}

/** A collection that nobody has made yet goes along by its name. */
const unmade = 'new'

/** A stored draft as the form holds it. The names of what it points at are read later. */
function draftOf({
  title,
  description,
  due_date,
  priority,
  assigned_group_id,
  request,
}: AssetRequestEntry): typeof empty {
  const option = (value: string | null): Option | null => (value ? { value, label: '' } : null)
  const { collection_id, collection_name } = request
  return {
    title,
    description: description ?? '',
    kind: isKind(request.request_kind) ? request.request_kind : 'new_asset',
    type: request.asset_type,
    day: due_date,
    priority: priority ?? empty.priority,
    formats: request.requested_formats,
    links: request.reference_links,
    groups: assigned_group_id ? [assigned_group_id] : [],
    asset: option(request.linked_asset_id),
    template: option(request.target_template_id),
    collection: collection_name ? { value: collection_id ?? unmade, label: collection_name } : null,
  }
}
const isKind = (kind: string): kind is RequestKind => kind in requestKinds

type Props = { entry?: AssetRequestEntry; onClose: () => void }

/** Asks the people of the brand for something, or keeps it as a draft first, which `entry` goes on with. */
export function AssetRequestDialog({ entry, onClose }: Props) {
  const { t } = useTranslation('studio')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const caller = useCaller()
  const today = useToday()
  const priorities = usePriorities()
  const [id] = useState(() => entry?.id ?? crypto.randomUUID())
  const missing = t('requestHub.missing', 'This field is required')
  const needsFile = ({ kind }: typeof empty) => kind === 'change' || kind === 'formats'
  const typed = useForm(
    () => (entry ? draftOf(entry) : empty),
    (values) => {
      const link = values.links.find((one) => !safeLink(one))
      return {
        title: !values.title.trim() && missing,
        asset: needsFile(values) && !values.asset && missing,
        links: link !== undefined && t('requestHub.wrongLink', '“{{link}}” is not the address of a page', { link }),
        day:
          values.day !== null &&
          values.day < today &&
          t('common:flow.taskDialog.dueDateInPast', 'Due date cannot be in the past.'),
      }
    },
  )
  const { values: draft, change: set, field, check } = typed
  const attachments = useAttachments(
    `${workspaceId}/hub_tasks/${id}`,
    entry?.request.attachments as Attachment[] | undefined,
  )
  const { data: assetName = '' } = useQuery(nameQuery('assets', entry?.request.linked_asset_id))
  const { data: templateName = '' } = useQuery(nameQuery('design_templates', entry?.request.target_template_id))
  const named = (option: Option | null, name: string) => option && { ...option, label: option.label || name }

  const save = useMutation({
    mutationFn: async (is_draft: boolean) => {
      const { userId } = caller()
      const task = buildAssetRequestTask(
        {
          title: draft.title.trim(),
          description: draft.description,
          is_draft,
          priority: draft.priority,
          due_date: draft.day,
          request_kind: draft.kind,
          asset_type: draft.type,
          requested_formats: draft.formats,
          reference_links: draft.links.map((link) => safeLink(link) ?? link),
          attachments: attachments.files,
          target_template_id: draft.template?.value,
          collection_id: draft.collection?.value === unmade ? null : draft.collection?.value,
          collection_name: draft.collection?.label,
          linked_asset_id: draft.asset?.value,
        },
        { workspaceId, createdBy: userId, assignedGroupId: draft.groups[0] },
      )
      await storeRecord<ProjectTask>({ table: 'hub_tasks', nameOf: ({ title }) => title }, { id, ...task })
    },
    onSuccess: (_, is_draft) => {
      showToast({
        title: is_draft ? t('requestHub.kept', 'Draft saved') : t('requestHub.sent', 'Your request is on its way'),
      })
      onClose()
    },
    onSettled: () => {
      for (const list of ['my-asset-requests', 'project-tasks'])
        void queryClient.invalidateQueries({ queryKey: [list] })
    },
    meta: { failureTitle: t('requestHub.notSent', 'The request could not be sent') },
  })
  const send = (isDraft: boolean) => {
    // A draft needs no more than its name.
    if (isDraft ? check('title') : check()) save.mutate(isDraft)
  }
  const picker = (table: Parameters<typeof findNamed>[0]) => (text: string, signal: AbortSignal) =>
    findNamed(table, workspaceId, text, signal)

  return (
    <Dialog
      title={t('requestHub.new', 'Request an asset')}
      onClose={onClose}
      action={{
        label: t('requestHub.send', 'Send request'),
        loading: save.isPending || attachments.isUploading,
        onClick: () => send(false),
      }}
      footer={
        <Button
          variant="ghost"
          loading={false}
          disabled={save.isPending || attachments.isUploading}
          onClick={() => send(true)}
        >
          {t('requestHub.keep', 'Save as draft')}
        </Button>
      }
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Select
          {...field('kind')}
          label={t('requestHub.what', 'What do you need?')}
          options={Object.entries(requestKinds).map(([value, label]) => ({
            value: value as RequestKind,
            label: t(label.key, label.english),
          }))}
        />
        <Select
          {...field('type')}
          label={t('requestHub.type', 'Kind of asset')}
          options={Object.entries(assetTypes).map(([value, label]) => ({ value, label: t(label.key, label.english) }))}
        />
        <div className="sm:col-span-2">
          <TextField {...field('title')} required label={t('requestHub.title', 'Title')} />
        </div>
        {needsFile(draft) && (
          <div className="sm:col-span-2">
            <RecordPicker
              {...field('asset')}
              required
              label={t('requestHub.file', 'Which file?')}
              value={named(draft.asset, assetName)}
              find={picker('assets')}
            />
          </div>
        )}
        {draft.kind === 'template' && (
          <div className="sm:col-span-2">
            <RecordPicker
              label={t('requestHub.template', 'Based on a template')}
              value={named(draft.template, templateName)}
              onChange={(template) => set({ template })}
              find={picker('design_templates')}
            />
          </div>
        )}
        <div className="sm:col-span-2">
          <Textarea {...field('description')} label={t('requestHub.description', 'What is it for?')} />
        </div>
        <TagInput {...field('formats')} label={t('requestHub.formats', 'Formats')} placeholder="PNG, 1080 × 1080" />
        <DatePicker {...field('day', 'at once')} label={t('requestHub.due', 'Needed by')} />
        <Select {...field('priority')} label={t('requestHub.priority', 'Priority')} options={priorities} />
        <div className="sm:col-span-2">
          <TagInput {...field('links', 'at once')} label={t('requestHub.links', 'Links for reference')} />
        </div>
        <RecordPicker
          {...field('collection')}
          label={t('requestHub.collection', 'Collection')}
          find={picker('collections')}
          onCreate={(label) => set({ collection: { value: unmade, label } })}
        />
        <GroupPicker
          label={t('requestHub.group', 'For the group')}
          value={draft.groups}
          onChange={(groups) => set({ groups: groups.slice(-1) })}
        />
        <AttachmentsField label={t('requestHub.attach', 'Add a file')} attachments={attachments} />
      </div>
    </Dialog>
  )
}
