import { text, type Text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, type JsonObject } from '~/packages/db/jsonObject'
import type { Tone } from '~/shared/ui/tones'

export const requestKinds = {
  new_asset: text('studio:requestHub.kind.new_asset', 'New asset'),
  change: text('studio:requestHub.kind.change', 'Change'),
  template: text('studio:requestHub.kind.template', 'Template'),
  formats: text('studio:requestHub.kind.formats', 'Other formats'),
} satisfies Record<string, Text>

export const assetTypes = {
  picture: text('studio:requestHub.assetType.picture', 'Image'),
  film: text('studio:requestHub.assetType.film', 'Video'),
  document: text('studio:requestHub.assetType.document', 'Document'),
  logo: text('studio:requestHub.assetType.logo', 'Logo'),
  social_post: text('studio:requestHub.assetType.social_post', 'Social post'),
  print: text('studio:requestHub.assetType.print', 'Print'),
  other: text('studio:requestHub.assetType.other', 'Other'),
} satisfies Record<string, Text>

export type RequestKind = keyof typeof requestKinds

const names: Record<string, Text> = { ...requestKinds, ...assetTypes }
/** What a kind of request or asset is called; one from elsewhere reads as it is stored. */
export const nameOfKind = (kind: string | null): Text => names[kind ?? ''] ?? { key: '', english: kind ?? '' }

/** What somebody asks of the people of the brand. */
export type AssetRequestForm = {
  title: string
  description?: string
  is_draft: boolean
  priority: string
  due_date?: string | null
  request_kind: RequestKind
  asset_type?: string | null
  requested_formats: string[]
  reference_links: string[]
  attachments: JsonObject[]
  target_template_id?: string | null
  collection_id?: string | null
  collection_name?: string
  linked_asset_id?: string | null
}

type Context = {
  workspaceId: string
  createdBy: string
  assignedGroupId?: string | null
  approverGroupId?: string | null
}

/** By this a task is known as such a request. */
const marker = 'asset-request'

/** The task as which a request is kept, so that it is worked on among all others. */
export function buildAssetRequestTask(form: AssetRequestForm, context: Context) {
  return {
    workspace_id: context.workspaceId,
    created_by: context.createdBy,
    title: form.title,
    description: form.description?.trim() || null,
    status: form.is_draft ? 'draft' : 'todo',
    priority: form.priority,
    due_date: form.due_date || null,
    // The file stands among the fields below.
    linked_asset_id: null,
    assigned_group_id: context.assignedGroupId ?? null,
    approver_group_id: context.approverGroupId ?? null,
    tags: [marker, form.request_kind],
    custom_fields: {
      type: marker,
      request_kind: form.request_kind,
      asset_type: form.asset_type ?? null,
      requested_formats: form.requested_formats,
      reference_links: form.reference_links,
      attachments: form.attachments,
      target_template_id: form.target_template_id ?? null,
      collection_id: form.collection_id ?? null,
      collection_name: form.collection_name?.trim() || null,
      linked_asset_id: form.linked_asset_id ?? null,
      is_draft: form.is_draft,
    },
  }
}

const textsIn = (value: unknown) =>
  Array.isArray(value) ? value.filter((one): one is string => typeof one === 'string') : []
const textIn = (value: unknown) => (typeof value === 'string' ? value : null)

/** What a stored request asks for. */
export function readAssetRequest(customFields: Json) {
  const fields = jsonObject(customFields)
  return {
    isRequest: fields.type === marker,
    request_kind: textIn(fields.request_kind) ?? '',
    asset_type: textIn(fields.asset_type),
    requested_formats: textsIn(fields.requested_formats),
    reference_links: textsIn(fields.reference_links),
    attachments: Array.isArray(fields.attachments) ? fields.attachments : [],
    target_template_id: textIn(fields.target_template_id),
    collection_id: textIn(fields.collection_id),
    collection_name: textIn(fields.collection_name),
    linked_asset_id: textIn(fields.linked_asset_id),
  }
}

const pending: { label: Text; tone: Tone } = {
  label: text('studio:requestHub.status.pending', 'Pending'),
  tone: 'amber',
}
const presentations: Record<string, { label: Text; tone: Tone }> = {
  draft: { label: text('studio:requestHub.status.draft', 'Draft'), tone: 'neutral' },
  in_progress: { label: text('studio:requestHub.status.inReview', 'In review'), tone: 'blue' },
  done: { label: text('studio:requestHub.status.completed', 'Completed'), tone: 'green' },
  rejected: { label: text('studio:requestHub.status.rejected', 'Rejected'), tone: 'red' },
}

export const requestStatusPresentation = (status: string) => presentations[status] ?? pending

export const assetRequestAddress = (id: string) => `/ops/requests/${id}`
