/*
 * Draws a file as a tile and holds the parts a row needs too: link, tick box, picture, star and
 * detail text. All take their data from FileRowProps, which FileBrowser builds for each file, and
 * they report back through its onToggle and onDrag. The link decides whether a click opens or
 * chooses. The picture keeps its own state on loading and failure and falls back to a glyph.
 */
import { Ellipsis, Play, Star } from 'lucide-react'
import { useState, type DragEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useLocation } from 'react-router'
import { AiIndexStatusBadge } from '~/modules/files/services/AiIndexStatusBadge'
import { FileGlyph } from '~/modules/files/services/FileGlyph'
import type { IndexStatus } from '~/modules/files/services/knowledgeData'
import { getLifecyclePermissions } from '~/modules/files/services/lifecycle'
import { LifecycleStateBadge } from '~/modules/files/services/LifecycleStateBadge'
import { formatOf, storedFile, type LibraryFile } from '~/modules/files/services/libraryFile'
import { cacheThumbnail } from '~/packages/core/files/thumbnailCache'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { TileTick } from '~/shared/ui/TileTick'
import { useLongPress } from '~/shared/ui/useLongPress'

export type FileRowProps = {
  file: LibraryFile
  picture?: string
  isChosen: boolean
  /** Once some are chosen, a click chooses, too. */
  isChoosing: boolean
  isStarred: boolean
  /** What the knowledge base knows of it. */
  learned?: IndexStatus
  onToggle: (isRange: boolean) => void
  onDrag: (event: DragEvent) => void
  menu: MenuEntry[]
}

/** A file opens over its list; a listed design in its own editor, which leads back here. */
function useFileAddress({ id, web_edit_url: editor }: LibraryFile) {
  const { pathname, search } = useLocation()
  // The way back is encoded so that its own ? and & stay inside one parameter: /create/sheet?id=7
  // opened from /files?folder=3 becomes /create/sheet?id=7&back=%2Ffiles%3Ffolder%3D3.
  if (editor) return `${editor}${editor.includes('?') ? '&' : '?'}back=${encodeURIComponent(pathname + search)}`
  const params = new URLSearchParams(search)
  // Set on a copy of the present parameters, so folder and search remain and the list stays the
  // same beneath the open file.
  params.set('asset', id)
  return `${pathname}?${params}`
}

/**
 * A real link, so that it can be focused and opened in a new tab. The data-file attribute is how
 * FileBrowser and FileGrid find it again to focus it.
 */
export function FileLink({
  file,
  isChoosing,
  onToggle,
  children,
  ...props
}: FileRowProps & { children: React.ReactNode; className: string }) {
  // A long press chooses this one file, never a range, and so begins a choice without the tick
  // box.
  const press = useLongPress(() => onToggle(false))
  const { picture: _1, isChosen: _2, menu: _3, onDrag, className } = props
  return (
    <Link
      to={useFileAddress(file)}
      data-file={file.id}
      draggable
      onDragStart={onDrag}
      {...press.handlers}
      onClick={(event) => {
        // With nothing chosen and no long press before it, the click is left to the link, which
        // opens the file.
        if (!isChoosing && !press.hasPressed.current) return
        event.preventDefault()
        // The click that ends a long press must not toggle again, or it would undo the choice just
        // made. Otherwise shift asks for a range.
        if (!press.hasPressed.current) onToggle(event.shiftKey)
      }}
      className={className}
    >
      {children}
    </Link>
  )
}

export function TickBox({ file, ...props }: FileRowProps) {
  const { t } = useTranslation('files')
  return <TileTick {...props} label={t('choose', 'Choose {{name}}', { name: file.name })} />
}

/** Designs, drawings and slides are seen whole, of a text the beginning; a photo fills its frame. */
const looks = {
  design: 'size-full object-contain p-3 drop-shadow-sm',
  sheet: 'mt-[10%] h-full w-[54%] self-start object-cover object-top shadow-md',
  photo: 'size-full object-cover',
}

/** The picture of a file in its frame, or the sign of its kind. */
export function FilePicture({
  file,
  picture,
  isSmall,
}: Pick<FileRowProps, 'file' | 'picture'> & { isSmall?: boolean }) {
  // Holds the address that failed instead of a flag, so a new picture for the same file is tried
  // afresh.
  const [failed, setFailed] = useState<string>()
  const [isWide, setIsWide] = useState(false)
  if (!picture || failed === picture) return <FileGlyph file={file} size={isSmall ? 24 : 48} />
  const { thumbKey } = storedFile(file)
  const isSheet = file.type === 'document'
  // Whether a document is wide is known only after loading, so slides begin in the sheet look and
  // change to the whole one then. The small picture in a row ignores this and fills its frame.
  const isWhole = file.web_edit_url || formatOf(file) === 'SVG' || (isSheet && isWide)
  const ofKind = isWhole ? 'design' : isSheet ? 'sheet' : 'photo'
  return (
    <img
      src={picture}
      alt=""
      loading="lazy"
      decoding="async"
      draggable={false}
      onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) => {
        // Strictly wider than high: 1600 by 900 counts as wide, 900 by 900 does not.
        setIsWide(naturalWidth > naturalHeight)
        // Cached only once the picture has loaded, so an address that fails is not kept, and only
        // for files with a thumbnail key.
        if (thumbKey) cacheThumbnail(thumbKey, picture)
      }}
      onError={() => setFailed(picture)}
      className={looks[isSmall ? 'photo' : ofKind]}
    />
  )
}

export const StarMark = ({ isStarred }: Pick<FileRowProps, 'isStarred'>) => {
  const { t } = useTranslation('files')
  return isStarred && <Star size={12} className="shrink-0 fill-amber text-amber" aria-label={t('starred', 'Starred')} />
}

export function useFileDetail() {
  const { t, i18n } = useTranslation('files')
  /** What is edited here is named by what it is, not by a format. */
  const madeHere = ({ web_edit_url: editor }: LibraryFile) => {
    if (!editor) return undefined
    if (editor.startsWith('/create/sheet')) return t('workbook', 'Spreadsheet')
    // The start of the editor's address decides, and an editor at some other address counts as a
    // design.
    return editor.startsWith('/create/document-editor') ? t('document', 'Document') : t('design', 'Design')
  }
  // Empty parts are dropped before joining, so a design of unknown or zero size reads just Design,
  // without a dot after it.
  return (file: LibraryFile) =>
    [madeHere(file) ?? formatOf(file), file.size ? writeBytes(file.size, i18n.language) : '']
      .filter(Boolean)
      .join(' · ')
}

export function FileTile(props: FileRowProps) {
  const { t } = useTranslation('files')
  const { file, picture, isChosen, menu } = props
  const detail = useFileDetail()
  const { isLocked } = getLifecyclePermissions(file.state, null)
  // The name comes first in the document, and order-first lifts the picture above it on screen.
  // Tick box and menu lie over the link as its siblings, so their clicks do not reach it. The menu
  // shows on hover, on focus or while open, and is left out for touch.
  return (
    <div className={classes('group/tile relative -m-1.5 rounded-lg p-1.5', isChosen && 'bg-primary-soft')}>
      <FileLink {...props} className="flex flex-col select-none rounded-md">
        {/* Read aloud, the name comes before what stands on the picture. */}
        <span>
          <span className="mt-2 flex items-center gap-1.5 text-sm font-medium">
            <span className="min-w-0 truncate">{file.name}</span>
            <StarMark {...props} />
          </span>
          <span className="tnum block h-4 truncate text-xs text-muted-foreground">{detail(file)}</span>
        </span>
        <span
          className={classes(
            'relative order-first flex aspect-4/3 w-full items-center justify-center overflow-hidden rounded-md bg-muted ring-1 ring-foreground/8 ring-inset',
            isLocked && 'opacity-60',
          )}
        >
          <FilePicture file={file} picture={picture} />
          <span className="absolute end-1.5 bottom-1.5 flex items-center gap-1">
            <AiIndexStatusBadge status={props.learned} />
            <LifecycleStateBadge state={file.state} size="small" />
            {file.type === 'video' && (
              <span className="on-ink flex size-5 items-center justify-center rounded-sm">
                <Play size={12} aria-label={t('film', 'Video')} />
              </span>
            )}
          </span>
        </span>
      </FileLink>
      <span className="absolute start-3.5 top-3.5 flex">
        <TickBox {...props} />
      </span>
      <span className="absolute end-2.5 top-2.5 opacity-0 group-focus-within/tile:opacity-100 group-hover/tile:opacity-100 has-data-[state=open]:opacity-100 pointer-coarse:hidden">
        <DropdownMenu
          align="end"
          trigger={<IconButton icon={Ellipsis} size="xs" variant="secondary" label={t('common:more', 'More')} />}
          entries={menu}
        />
      </span>
    </div>
  )
}
