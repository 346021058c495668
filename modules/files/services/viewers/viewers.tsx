/*
 * Displays PDFs, CSV tables, plain text and films from an address. CSV and text go through one
 * cached query that fetches and parses the file, while the PDF viewer fetches by itself because an
 * opened document must also be closed again. What is large is handled in portions: PDF pages are
 * drawn when seen, table rows when in view, and text is cut at a fixed length. Components that
 * take hold of browser resources, such as object addresses or a video source, release them in
 * their effect cleanups.
 */
import { decodeText } from '~/packages/core/files/decodeText'
import { useQuery } from '@tanstack/react-query'
import { ChevronDown, ChevronUp, ExternalLink, FileX } from 'lucide-react'
import { type RefObject, useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { openPdf, type PdfDocument } from '~/modules/exchange/services/importing/readPdf'
import { offerUpdateFor } from '~/shared/notices/tellOfLost'
import { readCsv } from '~/shared/records/csv'
import { refusedWords } from '~/packages/db/backendError'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { Progress } from '~/shared/ui/Progress'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { fixWebmDuration } from '~/shared/recording/fixWebmDuration'
import { ZoomBar } from './ZoomBar'

/**
 * fetch resolves for answers such as 404 too, so these are turned into errors here; otherwise the
 * body of an error page would be parsed as the file.
 */
async function read(url: string, signal: AbortSignal): Promise<Blob> {
  const answer = await fetch(url, { signal })
  if (!answer.ok) throw new Error(`The file answered ${answer.status}`)
  return answer.blob()
}

/**
 * The kind is part of the key because the cache holds the parsed result: the same address read as
 * CSV and as text must give two entries. A result never turns stale, and is dropped a minute after
 * its last user has gone.
 */
const useContent = <Content,>(kind: string, url: string, parse: (file: Blob) => Promise<Content>) =>
  useQuery({
    queryKey: ['file-content', kind, url],
    // Using the signal lets the query break off the download when nobody waits for it any more.
    queryFn: async ({ signal }) => parse(await read(url, signal)),
    staleTime: Infinity,
    gcTime: 60_000,
  })

export function Waiting({ words }: { words?: string }) {
  const { t } = useTranslation('common')
  return (
    <span className="m-auto flex flex-col items-center gap-3 text-sm text-muted-foreground">
      <Progress variant="ring" size={24} label={words ?? t('loading', 'Loading')} />
      {words}
    </span>
  )
}

function Unreadable({ why, onRetry }: { why?: string; onRetry: () => void }) {
  const { t } = useTranslation('files')
  return (
    <span className="m-auto">
      <ErrorState size="panel" title={t('notShown', 'This file could not be shown')} text={why} onRetry={onRetry} />
    </span>
  )
}

/** Which of the pages below each other stands in the middle, and the way to another one. */
function usePages(box: RefObject<HTMLDivElement | null>, count: number) {
  const [current, setCurrent] = useState(1)
  // Relies on the markup in PdfViewer: the scroller has one wrapper, and the children of that
  // wrapper are the pages in order. Another element among them would shift the numbers.
  const pages = () => [...(box.current?.firstElementChild?.children ?? [])]
  return {
    current,
    // The current page is the last one whose top lies at or above the middle of the box. With the
    // box at 100 and 600 high, the middle is 400; pages starting at -500, 350 and 1200 make the
    // second one current. If none qualifies, the index -1 becomes 0 and is raised to 1.
    follow() {
      const middle = (box.current?.getBoundingClientRect().top ?? 0) + (box.current?.clientHeight ?? 0) / 2
      const at = pages().findLastIndex((page) => page.getBoundingClientRect().top <= middle)
      setCurrent(Math.min(count, Math.max(1, at + 1)))
    },
    // Page numbers begin at 1, the elements at 0. A number without a page does nothing.
    show: (number: number) => pages()[number - 1]?.scrollIntoView({ block: 'start' }),
  }
}

type PdfProps = { url: string; name?: string; onDownload?: () => void }

/** The pages below each other, each drawn once it is scrolled to. */
export function PdfViewer({ url, name, onDownload }: PdfProps) {
  const { t } = useTranslation('files')
  // Undefined means still loading; otherwise this is the open document or the word for why there
  // is none.
  const [pdf, setPdf] = useState<PdfDocument | 'locked' | 'broken'>()
  // Counts the retries. Its value is not shown; a change merely makes the effect below run again
  // for the same address.
  const [tries, setTries] = useState(0)
  const [zoom, setZoom] = useState(1)
  const pages = useRef<HTMLDivElement>(null)
  const count = typeof pdf === 'object' ? pdf.pageCount : 0
  const { current, follow, show } = usePages(pages, count)
  // Remembers the scroll position as a share of the whole height: 500 of 2000 is 0.25, which
  // becomes 1000 once the content is 4000 high. flushSync is needed because the new height and
  // width are measured directly afterwards, and a normal state update would not have reached the
  // page yet.
  const zoomTo = (next: number) => {
    const { current: box } = pages
    const place = box ? box.scrollTop / box.scrollHeight : 0
    flushSync(() => setZoom(next))
    // The same line stays at the top, and the middle in the middle.
    box?.scrollTo((box.scrollWidth - box.clientWidth) / 2, place * box.scrollHeight)
  }
  useEffect(() => {
    const ending = new AbortController()
    // Kept outside the state so that the cleanup can reach the document that this very run has
    // opened.
    let opened: PdfDocument | undefined
    read(url, ending.signal)
      .then(async (file) => openPdf(await file.arrayBuffer()))
      .then(
        (document) => {
          if (document === 'locked') return setPdf(document)
          opened = document
          // If the cleanup ran while the file was still being opened, it found nothing to close,
          // so the document is closed here instead of being shown.
          if (ending.signal.aborted) document.close()
          else setPdf(document)
        },
        (error: unknown) => {
          // Aborting makes the fetch reject as well. That is no broken file, and a newer run may
          // already be under way.
          if (ending.signal.aborted) return
          setPdf('broken')
          void offerUpdateFor(error)
        },
      )
    return () => {
      ending.abort()
      opened?.close()
      // Takes the closed document off the screen, so that a new address or another try begins with
      // the waiting sign.
      setPdf(undefined)
    }
  }, [url, tries])
  if (!pdf) return <Waiting words={t('common:i18n.loadingPdf', 'Loading PDF...')} />
  const openWhole = () => window.open(url, '_blank', 'noopener')
  // A caller that allows downloading gets other ways to the file here. Without onDownload the
  // failure offers another try instead.
  if (pdf === 'broken' && onDownload) {
    return (
      <span className="m-auto">
        <EmptyState
          size="panel"
          icon={FileX}
          title={t('common:i18n.unableToLoadPdfPreview', 'Unable to load PDF preview')}
          text={name}
          actions={
            <>
              <Button onClick={openWhole}>{t('openInTab', 'Open in New Tab')}</Button>
              <Button onClick={onDownload}>{t('download', 'Download')}</Button>
            </>
          }
        />
      </span>
    )
  }
  if (pdf === 'broken') return <Unreadable onRetry={() => setTries(tries + 1)} />
  if (pdf === 'locked') {
    return (
      <p className="m-auto text-sm text-muted-foreground">{t('locked', 'This PDF opens only with its password')}</p>
    )
  }
  // At zoom 1 the column is as wide as the box but at most 48rem, and the zoom multiplies that: a
  // box of 400 pixels gives 800 at zoom 2, and the scroller takes the overflow. The page buttons
  // appear from two pages on.
  return (
    <>
      <div ref={pages} data-fills onScroll={follow} className="size-full overflow-auto">
        <div
          style={{ width: `calc(min(100%, 48rem) * ${zoom})` }}
          className="mx-auto flex flex-col gap-4 p-4 pb-20 md:p-8 md:pb-20"
        >
          {Array.from({ length: pdf.pageCount }, (_, index) => (
            <WhenSeen key={index} className="min-h-40">
              {() => <PdfPage pdf={pdf} number={index + 1} />}
            </WhenSeen>
          ))}
        </div>
      </div>
      <ZoomBar
        zoom={zoom}
        onZoom={zoomTo}
        start={
          count > 1 && (
            <>
              <IconButton
                icon={ChevronUp}
                label={t('common:i18n.previousPage', 'Previous page')}
                tooltipSide="top"
                disabled={current === 1}
                onClick={() => show(current - 1)}
              />
              <span className="tnum px-1 text-sm whitespace-nowrap">
                {current} / {count}
              </span>
              <IconButton
                icon={ChevronDown}
                label={t('common:i18n.nextPage', 'Next page')}
                tooltipSide="top"
                disabled={current === count}
                onClick={() => show(current + 1)}
              />
              <span className="mx-1 h-5 w-px bg-border" />
            </>
          )
        }
        end={
          <IconButton
            icon={ExternalLink}
            label={t('common:i18n.openFullScreen', 'Open Full Screen')}
            tooltipSide="top"
            onClick={openWhole}
          />
        }
      />
    </>
  )
}

function PdfPage({ pdf, number }: { pdf: PdfDocument; number: number }) {
  const { t } = useTranslation('files')
  const [address, setAddress] = useState<string>()
  // Turns the drawn page into an object address, which holds its memory until it is revoked. The
  // cleanup does that when the page leaves or another one takes its place. A page that cannot be
  // read keeps its placeholder.
  useEffect(() => {
    let made: string | undefined
    let isGone = false
    void pdf.readPage(number).then(
      ({ picture }) => {
        // After the cleanup nobody would revoke a new address, so none is made.
        if (isGone) return
        made = URL.createObjectURL(picture)
        setAddress(made)
      },
      () => undefined,
    )
    return () => {
      isGone = true
      if (made) URL.revokeObjectURL(made)
    }
  }, [pdf, number])
  // Holds about the room of the page until its picture is there: 700 pixels wide makes about 990
  // high. Without it, the pages below would jump as each one arrives.
  if (!address) return <div className="aspect-[1/1.414] w-full animate-skeleton bg-card shadow-md" />
  return <img src={address} alt={t('page', 'Page {{number}}', { number })} className="w-full bg-card shadow-md" />
}

/**
 * Has to agree with the h-8 of the cells, which is 32 pixels at the usual root size. The heights
 * of the left-out rows are calculated from it.
 */
const rowHeight = 32

/** A CSV file as the table that it is. */
export function CsvViewer({ url }: { url: string }) {
  const table = useContent('csv', url, readCsv)
  const scroller = useRef<HTMLDivElement>(null)
  // The first line gives the column names and thereby the number of columns drawn in each row. An
  // empty file has neither head nor rows.
  const [head = [], ...rows] = table.data ?? []
  // Only rows from first up to, but without, end are drawn; two empty rows stand in for the rest
  // so that the scrollbar keeps its length. With 1000 rows and a view from 100 to 130 they are
  // 3200 and 27840 pixels high.
  const { first, end } = useRowsInView({ scroller, count: rows.length, rowHeight, above: rowHeight })
  if (table.isError) return <Unreadable onRetry={() => void table.refetch()} />
  if (!table.data) return <Waiting />
  const cell = 'h-8 max-w-80 truncate border-b px-3 text-start whitespace-nowrap'
  return (
    <div ref={scroller} data-fills className="size-full overflow-auto bg-card">
      <table className="min-w-full text-sm">
        <thead className="sticky top-0 z-sticky bg-card text-xs text-muted-foreground">
          <tr>
            {head.map((name, index) => (
              <th key={index} className={`${cell} font-medium`}>
                {name}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {first > 0 && <tr style={{ height: first * rowHeight }} />}
          {rows.slice(first, end).map((row, index) => (
            <tr key={first + index} className="hover:bg-hover">
              {head.map((_, place) => (
                <td key={place} className={cell}>
                  {row[place]}
                </td>
              ))}
            </tr>
          ))}
          {end < rows.length && <tr style={{ height: (rows.length - end) * rowHeight }} />}
        </tbody>
      </table>
    </div>
  )
}

/**
 * Counted in bytes, as the file is cut before it is decoded. The decoder is also told whether
 * something was cut off: true for 2,500,000 bytes, false for exactly 1,000,000.
 */
const longestText = 1_000_000

export function TextViewer({ url }: { url: string }) {
  const text = useContent('text', url, async (file) =>
    decodeText(await file.slice(0, longestText).arrayBuffer(), file.size > longestText),
  )
  if (text.isError) return <Unreadable why={refusedWords(text.error, '')} onRetry={() => void text.refetch()} />
  // Compared with undefined because an empty text is content too and must not wait forever.
  if (text.data === undefined) return <Waiting />
  return (
    <div data-fills className="size-full overflow-y-auto bg-card">
      <pre className="mx-auto max-w-read px-6 py-8 font-sans text-base wrap-break-word whitespace-pre-wrap">
        {text.data}
      </pre>
    </div>
  )
}

/** A film that gives its memory back as soon as it leaves the page. */
export function AssetVideoPlayer({
  src,
  poster,
  startsItself,
  onlyPlays,
}: {
  src: string
  poster?: string
  startsItself?: boolean
  /** Where downloads are counted, or nobody may take it, the browser offers none. */
  onlyPlays?: boolean
}) {
  const player = useRef<HTMLVideoElement>(null)
  useEffect(() => {
    // Taken now, since React has already emptied the ref when the cleanup runs after removal.
    const video = player.current
    return () => {
      if (!video) return
      if (document.pictureInPictureElement === video) void document.exitPictureInPicture().catch(() => undefined)
      video.pause()
      video.blur()
      // Waits until the current work is done and then looks whether the element is really out of
      // the page. React can run a cleanup and the effect again on the same element, as Strict Mode
      // does in development, and the film must then keep its source.
      queueMicrotask(() => {
        if (video.isConnected) return
        video.removeAttribute('src')
        // Removing the source alone does not unload it; load() makes the browser let go of the
        // film.
        video.load()
        if (!navigator.mediaSession) return
        navigator.mediaSession.playbackState = 'none'
        navigator.mediaSession.metadata = null
      })
    }
  }, [])
  return (
    // Whoever uploads a film brings no captions with it.
    // oxlint-disable-next-line jsx-a11y/media-has-caption
    <video
      ref={player}
      src={src}
      poster={poster}
      controls
      controlsList={onlyPlays ? 'nodownload' : undefined}
      onContextMenu={(event) => onlyPlays && event.preventDefault()}
      autoPlay={startsItself}
      onLoadedMetadata={(event) => fixWebmDuration(event.currentTarget)}
      playsInline
      className="max-h-full max-w-full bg-black shadow-md"
    />
  )
}
