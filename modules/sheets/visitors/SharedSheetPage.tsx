/*
 * Shows a shared workbook read-only to somebody who has been given access. The page fetches and
 * parses the saved content, decides which sheets are listed and which one is open, and hands both
 * to SharedGrid. The grid is drawn outside of React, into a div that an effect fills and listens
 * to. Tabs and links inside cells lead to the same state, the id of the chosen sheet. Downloads
 * are made from the content that is already loaded.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { logDownload, readSharedContent } from '~/modules/create/services/visitors/sharedDesignData'
import { type ExportForm, makeFiles } from '~/modules/sheets/export/makeFiles'
import { createGridView } from '~/modules/sheets/grid/createGridView'
import { storedLook } from '~/modules/sheets/grid/storedLook'
import { createParts } from '~/modules/sheets/grid/layOutGrid'
import { placeOfLink } from '~/modules/sheets/links/placeOfLink'
import type { SpreadsheetData } from '~/modules/sheets/model/sheet'
import { readStored } from '~/modules/sheets/model/storedData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { brandRules } from '~/shared/brand/brandRules'
import { saveFiles } from '~/shared/files/saveFiles'
import { useVisitorFonts } from '~/shared/fonts/visitorFonts'
import type { ShownProject } from '~/shared/nav/feature'
import { SharedBar } from '~/shared/sharing/SharedBar'
import { useRefusal } from '~/shared/sharing/useRefusal'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import '~/modules/sheets/grid/grid.css'

const minute = 60_000
/**
 * No row or column has the number -1, so this area covers no cell and the grid has no selection to
 * show.
 */
const nothing = { startRow: -1, endRow: -1, startCol: -1, endCol: -1 }

/** The cells as they were saved, with the results that they had then. */
function SharedGrid({
  data,
  sheetId,
  onOpen,
}: {
  data: SpreadsheetData
  sheetId: string
  onOpen: (id: string) => void
}) {
  const { locale } = useLocaleFormat()
  const place = useRef<HTMLDivElement>(null)
  // The view is built anew whenever one of the dependencies changes, and then starts at the top
  // again. onOpen has to keep its identity between renders for that reason; the page passes a
  // state setter, which does.
  useEffect(() => {
    const root = place.current
    if (!root) return undefined
    const book = storedLook(data, { locale, currency: data.currency ?? 'EUR' })
    // An id that isn't in the workbook falls back to the first sheet in order. Only a workbook
    // without sheets leaves the place empty.
    const sheet = book.workbook.sheets.get(sheetId) ?? book.workbook.order()[0]
    if (!sheet) return undefined
    const parts = createParts(root)
    // The view takes functions for sheet, selection and zoom. Here they give fixed answers, since
    // a visitor changes none of them within one view.
    const view = createGridView(parts, { book, sheet: () => sheet, chosen: () => nothing, zoom: () => 1 })
    if (sheet.charts.size > 0)
      void import('~/modules/sheets/charts/placeStillCharts').then((file) =>
        file.placeStillCharts(parts.over, book, sheet),
      )
    // The wrapper keeps the event away from view.draw. Its first parameter is a flag, and an event
    // object handed over directly would count as true.
    const draw = () => view.draw()
    // A new view starts at the top left corner, and scrolling comes before the first drawing so
    // that this drawing is already for the right place.
    root.scrollTo(0, 0)
    view.draw(true)
    // Links to other places of the workbook open their sheet.
    const follow = (event: MouseEvent) => {
      // A click may land on an element within the link, so the nearest link around it is sought.
      // Only addresses that begin with '#' are handled here; others keep what the browser does
      // with them.
      const link = event.target instanceof Element ? event.target.closest('a[href^="#"]') : null
      if (!link) return
      event.preventDefault()
      const place = placeOfLink(book.workbook, link.getAttribute('href') ?? '', sheet)
      if (place) onOpen(place.sheet.id)
    }
    root.addEventListener('click', follow)
    // Passive, because draw never cancels the scrolling and the browser needn't wait for it.
    root.addEventListener('scroll', draw, { passive: true })
    const sizes = new ResizeObserver(draw)
    sizes.observe(root)
    // The listeners are removed with the same function objects that were added. Left in place,
    // they would go on drawing an old view into the same element.
    return () => {
      root.removeEventListener('click', follow)
      root.removeEventListener('scroll', draw)
      sizes.disconnect()
    }
  }, [data, sheetId, locale, onOpen])
  return (
    <div
      ref={place}
      role="grid"
      tabIndex={0}
      aria-readonly
      className="sheet-grid absolute inset-0 overflow-auto outline-none"
    />
  )
}

/** A workbook as visitors read it: all of its sheets. What is saved meanwhile follows within a minute. */
export function SharedSheetPage({ share, onRefused }: ShownProject) {
  const { t } = useTranslation('sharing')
  const { locale } = useLocaleFormat()
  const { design, access } = share
  const { name, fonts } = design
  useVisitorFonts(fonts)
  const book = useQuery({
    queryKey: ['shared-sheet', access],
    // The signal lets react-query abort the request when its result is no longer wanted. Parsing
    // belongs to the query, so content that can't be parsed ends up as its error, too.
    queryFn: async ({ signal }) => readStored(await readSharedContent(design, access, signal)),
    refetchInterval: minute,
  })
  useRefusal(book.error, onRefused)
  const [chosen, setChosen] = useState<string>()
  // Data from an earlier load stays here when a later one fails. That is why the error below is
  // shown only as long as there is no data at all.
  const { data } = book
  const inSight = data?.sheets.filter(({ isHidden }) => !isHidden) ?? []
  // Hidden sheets are left out. If all of them are hidden, the first one is shown nevertheless, so
  // that the page isn't empty; before the data arrives the list is empty.
  const sheets = inSight.length > 0 ? inSight : (data?.sheets.slice(0, 1) ?? [])
  // The visitor's choice comes first, then the sheet that was active when saved, then the first in
  // the list. If a chosen sheet is deleted or hidden meanwhile, the next load falls through to the
  // other two.
  const current =
    sheets.find(({ id }) => id === chosen) ?? sheets.find(({ id }) => id === data?.activeSheetId) ?? sheets[0]
  const download = useMutation({
    mutationFn: async ({ form, content }: { form: ExportForm; content: SpreadsheetData }) => {
      const customs = { locale, currency: content.currency ?? 'EUR' }
      // Logging comes after saving, so a download that fails while the files are made or saved
      // isn't logged.
      await saveFiles(await makeFiles(name, content, { form, scope: 'workbook', customs }))
      logDownload(access)
    },
    meta: { failureTitle: t('viewer.sheetNotDownloaded', 'The spreadsheet could not be downloaded') },
  })
  return (
    <div className="flex h-dvh flex-col overflow-hidden bg-frame">
      {!share.isDiscoverable && <meta name="robots" content="noindex" />}
      {design.workspace.color && <style>{brandRules(design.workspace.color)}</style>}
      <SharedBar design={design}>
        {share.allowDownload && data && (
          <DropdownMenu
            align="end"
            entries={[
              {
                label: t('viewer.sheetAsWorkbook', 'Spreadsheet (XLSX)'),
                // The content is handed over with the click, so the file is made from what is
                // loaded at that moment, even if a newer version arrives while it is being made.
                onSelect: () => download.mutate({ form: 'xlsx', content: data }),
              },
              { label: 'PDF', onSelect: () => download.mutate({ form: 'pdf', content: data }) },
              { label: 'CSV', onSelect: () => download.mutate({ form: 'csv', content: data }) },
            ]}
            trigger={
              <IconButton
                icon={Download}
                label={t('viewer.downloadSheet', 'Download this spreadsheet')}
                loading={download.isPending}
              />
            }
          />
        )}
      </SharedBar>
      <main className="relative min-h-0 flex-1 overflow-hidden rounded-t-lg bg-card" aria-busy={book.isPending}>
        {book.isPending && <Skeleton rows={16} />}
        {!data && book.error ? (
          <ErrorState
            title={t('viewer.sheetFailed', 'The spreadsheet could not be loaded')}
            onRetry={() => void book.refetch()}
          />
        ) : (
          data && current && <SharedGrid key={current.id} data={data} sheetId={current.id} onOpen={setChosen} />
        )}
      </main>
      {sheets.length > 1 && (
        <div
          role="tablist"
          aria-label={t('viewer.sheets', 'Sheets')}
          className="flex h-9 shrink-0 overflow-x-auto border-t bg-background px-2"
        >
          {sheets.map((sheet) => (
            <button
              key={sheet.id}
              type="button"
              role="tab"
              aria-selected={sheet === current}
              onClick={() => setChosen(sheet.id)}
              className="shrink-0 border-t-2 border-transparent px-4 text-sm text-muted-foreground aria-selected:border-primary aria-selected:bg-card aria-selected:font-medium aria-selected:text-primary-text"
            >
              {sheet.name}
            </button>
          ))}
        </div>
      )}
    </div>
  )
}
