/*
 * Shows each listed row as a button with a small picture of one page, the name of the row and a
 * note on what is the matter. The picture is handed to WhenSeen as a function, so a row's pages
 * are worked out when that calls it and not for the whole list at once.
 */
import { framedPage } from '~/shared/drawing/page/framedPage'
import { WholePage } from '~/shared/drawing/page/WholePage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { type RowOfDraft, useRowPages } from './useRowPages'
import { nameOfRow, type VariationsDraft } from './variations'

/**
 * The number of the page is taken out here, because useRowPages expects the row without it.
 */
function SmallRow({ page: at, ...row }: RowOfDraft & { page: number }) {
  const pages = useRowPages(row)
  // Falls back to the first page where the number points past the end, and draws nothing for a
  // design without pages.
  const page = pages[at] ?? pages[0]
  return page && <WholePage page={framedPage(page)} />
}

/**
 * The draft is required here, unlike in RowOfDraft, because the tiles read the names of the rows
 * from its table.
 */
type Props = Omit<RowOfDraft, 'place' | 'draft'> & {
  draft: VariationsDraft
  /** The rows with what is the matter, and on which page. */
  rows: { place: number; page: number; note: string }[]
  /**
   * Gets the index of the row in the table, not its position among the tiles.
   */
  onOpen: (place: number) => void
}

/** Rows that somebody should look at before designs are made of them, as small pictures. */
export function RowTiles({ rows, draft, fields, copies, onOpen }: Props) {
  const { t } = useTranslation('editor')
  return (
    <ul className="grid size-full auto-rows-max grid-cols-[repeat(auto-fill,minmax(140px,1fr))] gap-4 overflow-y-auto p-4 lg:p-7">
      {rows.map(({ place, page, note }) => (
        <li key={place} className="min-w-0 [contain-intrinsic-size:auto_200px] [content-visibility:auto]">
          <button
            type="button"
            onClick={() => onOpen(place)}
            className="group block w-full rounded-md text-start text-sm"
          >
            <span className="block min-h-24 overflow-hidden rounded-sm bg-card shadow-sm group-hover:ring-2 group-hover:ring-primary">
              <WhenSeen className="w-full">{() => <SmallRow {...{ draft, fields, copies, place, page }} />}</WhenSeen>
            </span>
            <span className="mt-2 block truncate font-medium">
              {nameOfRow(draft.table.rows[place] ?? {}, fields, draft.matching) ||
                t('variations.row', 'Row {{number}}', { number: place + 1 })}
            </span>
            <span className="block text-xs text-amber-text">{note}</span>
          </button>
        </li>
      ))}
    </ul>
  )
}
