import type { Sql } from '~/backend/server/database/database'
import type { Comparison } from '~/packages/core/templates/rules/storedDesign'
import type { Withheld } from '~/packages/core/templates/rules/withheld'
import type { ProjectRow } from './projectRow'
import design from './kinds/design'

/** What an editor says of each save, beside the content itself. */
export type Save = {
  id: string
  /** The file with what is saved, uploaded for this save alone. Without it the project's present file is kept. */
  content_storage_key?: string
  /** The version that the page had opened or saved last. */
  based_on?: number | null
  /** The log of what several people write at once, if the file comes from there: it goes on from the new version. */
  shared_log?: string
  /** Of documents: the paper, and how much is written on it. */
  page_settings?: object
  word_count?: number
  /** Of designs: the template that they follow by now, or null where they no longer follow any. */
  source_template_id?: string | null
  /** How large its first page is. */
  canvas_width?: number
  canvas_height?: number
  /** How many elements there are, which the history of the project tells. */
  parts?: number
  /** Another colour or word of the brand, which no template refuses. */
  isOfBrand?: boolean
}

/** What the projects in one table have beside what all have in common. */
export type KindOfProject = {
  table: string
  /** How requests call one, beside the name of its file. */
  otherNames?: string[]
  /** The columns in which a row holds what was made itself, until the first save puts it into a file. */
  contentColumns?: string[]
  /** Outside of folders one begins as its author's alone, a copy as well. */
  isPersonal?: boolean
  /** One can begin with pages. */
  hasPages?: boolean
  /** Others can begin from one. */
  becomesTemplate?: boolean
  /** What its row says of each version beside the file, stored together with it. */
  store?: (sql: Sql, save: Save) => Promise<void>
  /** What its template does not allow of a change, by the content before and after it. */
  held?: (project: Pick<ProjectRow, 'restrictions'>, before: unknown, after: unknown, more?: Comparison) => Withheld[]
  /** Whether it is again as it was, where its rules can't tell that: some versions are older than them. */
  isAsBefore?: (former: unknown, after: unknown) => boolean
  /** The same of what is in the file. */
  storeContent?: (sql: Sql, id: string, content: unknown) => Promise<void>
}

const files = import.meta.glob<KindOfProject>('./kinds/*.ts', { eager: true, import: 'default' })

/** By the table, whose name stands in the row of each project. */
export const kindIn = (table: string): KindOfProject =>
  Object.values(files).find((kind) => kind.table === table) ?? { table }

/** By what a request calls it. What is no other kind is a design. */
export const kindCalled = (name: string): KindOfProject =>
  files[`./kinds/${name}.ts`] ?? Object.values(files).find(({ otherNames }) => otherNames?.includes(name)) ?? design
