/** A page in lists and in the tree. */
export type WikiPage = {
  id: string
  workspace_id: string
  title: string | null
  icon: string | null
  status: string | null
  parent_id: string | null
  folder_id: string | null
  owner_id: string | null
  sort_order: number | null
  is_restricted: boolean | null
  created_at: string
  updated_at: string
}

export type PageFolder = {
  id: string
  name: string
  parent_id: string | null
  is_restricted: boolean | null
  exclude_from_ai: boolean | null
  created_by: string | null
  sort_order: number | null
  deleted_at: string | null
  /** Where its pages are brought over from, if they are. */
  source: string | null
}

/** The nearest folder, from this one upwards, that is for certain people. */
export function limitedAbove(folders: PageFolder[], folderId: string | null): PageFolder | undefined {
  const folder = folders.find(({ id }) => id === folderId)
  return folder && !folder.is_restricted ? limitedAbove(folders, folder.parent_id) : folder
}

export const pageAddress = (id: string): string => `/knowledge/${id}`
export const wikiAddress = '/intelligence/wiki'
export const folderAddress = (id: string | null): string => (id ? `${wikiAddress}?folder=${id}` : wikiAddress)

export const deletedPages = '/brand/dam/files/trash?kind=page'

/** The sign that every new page gets says nothing about it. */
export const usualIcon = '📄'
/** What a page is called until somebody names it. */
export const unnamed = 'Untitled'
export const ownIcon = ({ icon }: Pick<WikiPage, 'icon'>) => (icon && icon !== usualIcon ? icon : undefined)

export const sortOptions = [
  'name_asc',
  'name_desc',
  'created_desc',
  'created_asc',
  'updated_desc',
  'updated_asc',
] as const
export type SortOption = (typeof sortOptions)[number]

/** Pages in a chosen order; one without a title counts as an empty one. */
export function sortPages<Page extends Pick<WikiPage, 'title' | 'created_at' | 'updated_at'>>(
  pages: Page[],
  option: SortOption,
  language?: string,
): Page[] {
  const { compare } = new Intl.Collator(language, { numeric: true })
  const [by, direction] = option.split('_')
  const order = (a: Page, b: Page) =>
    by === 'name'
      ? compare(a.title ?? '', b.title ?? '')
      : by === 'created'
        ? Date.parse(a.created_at) - Date.parse(b.created_at)
        : Date.parse(a.updated_at) - Date.parse(b.updated_at)
  return pages.toSorted((a, b) => (direction === 'desc' ? order(b, a) : order(a, b)))
}

/** Pages right below others, by the id of that one. */
export const pagesBelow = <Page extends Pick<WikiPage, 'parent_id'>>(pages: Page[], parentId: string): Page[] =>
  pages.filter(({ parent_id }) => parent_id === parentId)
