import type { LibraryFile } from '~/modules/files/services/libraryFile'

type Entities = {
  asset: Pick<LibraryFile, 'name' | 'type' | 'thumbnail_url' | 'web_edit_url' | 'metadata'>
  page: { title: string | null; icon: string | null; cover_image_url: string | null }
  contact: { full_name: string | null; email: string | null; avatar_url: string | null }
  company: { name: string; logo_url: string | null }
  deal: { name: string }
  /** What was recorded and written down. */
  recording: { title: string | null }
  campaign: { name: string }
}

export type LinkedKind = keyof Entities

/** A piece of content elsewhere in the workspace, with the record where it is at hand. */
export type LinkedContentRef = {
  [Kind in LinkedKind]: { kind: Kind; id: string; entity: Entities[Kind] | null }
}[LinkedKind]

type Linking = { [Kind in LinkedKind as `linked_${Kind}_id`]?: string | null } & {
  [Kind in LinkedKind as `linked_${Kind}`]?: Entities[Kind] | null
}

/** The one thing to which a task points. */
export function linkedContentOf(task: Linking): LinkedContentRef | null {
  const { linked_asset_id, linked_page_id, linked_contact_id, linked_company_id, linked_deal_id } = task
  const { linked_recording_id } = task
  if (linked_asset_id) return { kind: 'asset', id: linked_asset_id, entity: task.linked_asset ?? null }
  if (linked_page_id) return { kind: 'page', id: linked_page_id, entity: task.linked_page ?? null }
  if (linked_contact_id) return { kind: 'contact', id: linked_contact_id, entity: task.linked_contact ?? null }
  if (linked_company_id) return { kind: 'company', id: linked_company_id, entity: task.linked_company ?? null }
  if (linked_deal_id) return { kind: 'deal', id: linked_deal_id, entity: task.linked_deal ?? null }
  if (linked_recording_id) return { kind: 'recording', id: linked_recording_id, entity: task.linked_recording ?? null }
  return task.linked_campaign_id
    ? { kind: 'campaign', id: task.linked_campaign_id, entity: task.linked_campaign ?? null }
    : null
}

const routes: Record<LinkedKind, string> = {
  asset: '/brand/studio/my-assets?asset=',
  page: '/intelligence/kb/',
  contact: '/customers/contacts?contact=',
  company: '/customers/contacts?tab=companies&company=',
  deal: '/customers/contacts?tab=deals&deal=',
  recording: '/intelligence/live/ai-notes/',
  campaign: '/marketing/campaigns/',
}

export const linkedContentRoute = ({ kind, id }: Pick<LinkedContentRef, 'kind' | 'id'>): string => routes[kind] + id

export function linkedName({ entity }: LinkedContentRef): string {
  if (!entity) return ''
  return ('title' in entity ? entity.title : 'name' in entity ? entity.name : entity.full_name) ?? ''
}

/** How a picker calls it, and what that means for the task: it points at one thing only. */
export const linkKey = ({ kind, id }: Pick<LinkedContentRef, 'kind' | 'id'>): string => `${kind}:${id}`

export function linkColumns(key: string | undefined) {
  const [kind, id] = key?.split(':') ?? []
  const idOf = (one: LinkedKind) => (one === kind && id ? id : null)
  return {
    linked_asset_id: idOf('asset'),
    linked_page_id: idOf('page'),
    linked_contact_id: idOf('contact'),
    linked_company_id: idOf('company'),
    linked_deal_id: idOf('deal'),
    linked_recording_id: idOf('recording'),
    linked_campaign_id: idOf('campaign'),
  }
}
