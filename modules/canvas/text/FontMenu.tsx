/*
 * Shows a button with the present font family and, in its popover, a searchable list that applies
 * a family as soon as an arrow key reaches it. The menu owns whether the popover is open and what
 * happens to the undo history meanwhile. The list owns the search, the scroll position and the
 * family chosen last, reporting choices through onChoose and the end through onDone. It renders
 * just the rows around the view and requests their faces as they come near. Opening and closing
 * both go through one function, because a text being written needs a step before and after.
 */
import { colon } from '~/packages/core/languages/colon'
import { Check, ChevronDown } from 'lucide-react'
import { type KeyboardEvent, useEffect, useId, useLayoutEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { ensureFontLoaded, missingFonts, type WorkspaceFont } from '~/shared/fonts/fontLoading'
import { shownFamily, withoutTag } from '~/packages/core/documents/fontNames'
import { type Text, text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { Input } from '~/shared/ui/Input'
import { Popover } from '~/shared/ui/Popover'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { useBrandFonts, type FontGroup, offeredFonts } from '~/shared/fonts/brandFonts'
import { usedFonts } from './fonts'
import { isWhole } from './missingLetters'
import { beginFontChoice } from './textControls'
import { activeText, returnToText } from './textSelection'

/**
 * In pixels. Scroll offset, padding and total height are all reckoned from it, so a row of another
 * height would put the list out of place.
 */
const rowHeight = 32
const rowsInView = 10
/** Faces this near to the view are loaded, too. */
const ahead = 200
const groupNames: Record<FontGroup, Text> = {
  brand: text('editor:fonts.brand', 'Brand'),
  used: text('editor:fonts.design', 'In this design'),
  all: text('editor:fonts.all', 'All fonts'),
}

/** Loads the faces of the names that are in view, or nearly. */
function loadVisibleFontPreviews(container: HTMLElement, fonts: WorkspaceFont[]): void {
  // Both boxes are in window coordinates and compare directly. With a list from 100 to 420, a row
  // that ends at -150 is skipped and one that begins at 600 is loaded.
  const { top, bottom } = container.getBoundingClientRect()
  for (const node of container.querySelectorAll<HTMLElement>('[data-font-family]:not([data-font-loaded])')) {
    const box = node.getBoundingClientRect()
    if (box.bottom < top - ahead || box.top > bottom + ahead) continue
    // Set before the loading ends, so that the next pass does not ask again. The mark lives on the
    // node: a row that was scrolled away and comes back is a new node and asks once more.
    node.dataset.fontLoaded = '1'
    void ensureFontLoaded(node.dataset.fontFamily ?? '', fonts)
  }
}

/** Says that the letters on the screen are not those of the font, whose name the text keeps. */
export function MissingFont({ family = '' }: { family?: string }) {
  const { t } = useTranslation('editor')
  const missing = useObservable(missingFonts)
  if (!missing.has(family)) return null
  const words = t('fonts.fallback', '{{name}} is not available here. Another font is used instead', {
    name: shownFamily(family),
  })
  return <p className="text-sm text-amber-text">{words}</p>
}

type ListProps = { value?: string; onChoose: (family: string) => void; onDone: () => void }

function FontList({ value, onChoose, onDone }: ListProps) {
  const { t } = useTranslation('editor')
  const { design, effectiveWorkspaceId } = useCanvasEditor()
  const { data: brand } = useBrandFonts(effectiveWorkspaceId)
  const missing = useObservable(missingFonts)
  const [query, setQuery] = useState('')
  const [top, setTop] = useState(0)
  // Starts from the text's family and then follows the choices made here, so the highlight does
  // not wait for the design to pass a new value down.
  const [chosen, setChosen] = useState(value)
  const list = useRef<HTMLDivElement>(null)
  const id = useId()
  // Taken once, when the list appears. Going through fonts changes the design, and a fresh reading
  // would regroup the rows under the arrow keys.
  const [used] = useState(() => usedFonts(design.store.pages.get()))
  const words = query.trim().toLowerCase()
  // An empty search matches every family, and until the brand's fonts arrive the list is built
  // without them.
  const found = offeredFonts(brand?.families ?? [], used).filter(({ family }) => family.toLowerCase().includes(words))
  // This is -1 when nothing is chosen yet or the search hides the chosen family.
  const active = found.findIndex(({ family }) => family === chosen)
  // Six rows above the view are kept. At a scroll of 640 the view begins at row 20, so rows 14 to
  // 35 are rendered, and the padding stands in for the 14 before them.
  const first = Math.max(0, Math.floor(top / rowHeight) - 6)

  // The active row may not be rendered, so its place comes from its index. Row 12 ends at 416: in
  // a view 320 high at scroll 0 the list moves to 96. It runs when the index changes, which leaves
  // scrolling by hand alone.
  useLayoutEffect(() => {
    const box = list.current
    if (!box || active < 0) return
    const at = active * rowHeight
    if (at < box.scrollTop) box.scrollTop = at
    else if (at + rowHeight > box.scrollTop + box.clientHeight) box.scrollTop = at + rowHeight - box.clientHeight
  }, [active])
  // Without dependencies on purpose: scrolling, searching and arriving files each bring rows whose
  // faces are still to load.
  useEffect(() => {
    if (list.current) loadVisibleFontPreviews(list.current, brand?.files ?? [])
  })

  const choose = (family: string | undefined) => {
    if (!family) return
    setChosen(family)
    onChoose(family)
  }
  const press = (event: KeyboardEvent) => {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    // The step stops at both ends. With nothing active, either arrow goes to the first row; with
    // no match the index is -1, which gives undefined, and choose ignores it.
    if (step) choose(found[Math.min(found.length - 1, Math.max(0, active + step))]?.family)
    else if (event.key === 'Enter') {
      // An active family has been applied already, so Enter just closes. Otherwise the first match
      // is taken.
      if (active < 0) choose(found[0]?.family)
      onDone()
    } else return
    // Other keys have returned by now, so typing still reaches the search field.
    event.preventDefault()
  }
  return (
    <div className="-m-2 grid gap-2">
      <MissingFont family={value} />
      <Input
        autoFocus
        size="sm"
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a plain list shows no faces
        role="combobox"
        aria-expanded
        aria-controls={id}
        aria-activedescendant={active < 0 ? undefined : `${id}-${active}`}
        aria-label={t('fonts.search', 'Search fonts')}
        placeholder={t('fonts.search', 'Search fonts')}
        value={query}
        onChange={setQuery}
        onKeyDown={press}
      />
      <div
        ref={list}
        id={id}
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role
        role="listbox"
        tabIndex={-1}
        aria-label={t('text.font', 'Font')}
        onMouseDown={(event) => event.preventDefault()}
        onScroll={(event) => setTop(event.currentTarget.scrollTop)}
        style={{ maxHeight: rowHeight * rowsInView }}
        className="overflow-y-auto"
      >
        <div style={{ height: found.length * rowHeight, paddingTop: first * rowHeight }}>
          {found.slice(first, first + rowsInView + 12).map(({ family, group }, place) => {
            // The place in the whole list, not in the rendered slice: ids, highlight and group
            // names depend on it.
            const index = first + place
            // Compared with the row before it in the whole list, so the top row of the slice does
            // not repeat its group's name. Row 0 has none before it and counts as first.
            const isFirst = found[index - 1]?.group !== group
            const name = groupNames[group]
            return (
              // oxlint-disable-next-line jsx-a11y/click-events-have-key-events -- the field above holds the focus and the keys
              <div
                key={family}
                id={`${id}-${index}`}
                // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role
                role="option"
                tabIndex={-1}
                aria-selected={index === active}
                onClick={() => {
                  // Applied before closing, while the history is still held back, so a click joins
                  // the same step of undo.
                  choose(family)
                  onDone()
                }}
                style={{ height: rowHeight }}
                className={classes(
                  'flex items-center gap-2 rounded-sm px-2 hover:bg-hover',
                  index === active && 'bg-accent text-accent-foreground',
                )}
              >
                <span
                  data-font-family={family}
                  className="min-w-0 flex-1 truncate text-base"
                  style={{
                    fontFamily: isWhole(family, withoutTag(family))
                      ? `"${family.replace(/["\\]/g, '')}", "Golos Text", sans-serif`
                      : undefined,
                  }}
                >
                  {withoutTag(family)}
                </span>
                <span className="text-xs text-subtle-foreground">
                  {missing.has(family) ? t('fonts.missing', 'Not available') : isFirst && t(name.key, name.english)}
                </span>
                {index === active && <Check size={14} aria-hidden />}
              </div>
            )
          })}
        </div>
      </div>
      {!found.length && <p className="px-2 text-muted-foreground">{t('fonts.none', 'No font has this name')}</p>}
    </div>
  )
}

type Props = {
  value?: string
  /**
   * The texts differ in font: the button says so, and the list starts with no row highlighted.
   */
  isMixed?: boolean
  disabled?: boolean
  className: string
  onChange: (family: string) => void
}

/** The fonts for a text, each in its own face. It changes at once while one goes through them. */
export function FontMenu({ value, isMixed, disabled, className, onChange }: Props) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const [isOpen, setOpen] = useState(false)
  const missing = useObservable(missingFonts)
  const isMobile = useIsMobile()
  // All fonts that one goes through are one step of undo.
  useEffect(() => {
    // While a text is being written, the history is not held back here.
    if (!isOpen || activeText()) return undefined
    design.suppressHistory()
    // As the cleanup it runs on closing, and also if the menu goes away while open.
    return design.resumeHistory
  }, [isOpen, design])
  const open = (next: boolean) => {
    // Must come before the popover opens, since its search field takes the focus.
    if (next) beginFontChoice()
    setOpen(next)
    if (!next && activeText()) returnToText()
  }
  const isMissing = !!value && missing.has(value)
  return (
    <Popover
      label={t('text.font', 'Font')}
      isOpen={isOpen}
      onOpenChange={open}
      // Beside the text, which changes meanwhile.
      side={isMobile ? 'top' : 'start'}
      trigger={
        <button
          type="button"
          disabled={disabled}
          aria-label={`${t('text.font', 'Font')}${colon()}${isMixed ? t('text.mixed', 'Mixed') : (value ?? '')}`}
          className={className}
        >
          <span className={classes('min-w-0 flex-1 truncate text-start', isMissing && 'text-amber-text')}>
            {isMixed ? t('text.mixed', 'Mixed') : withoutTag(value ?? '') || t('text.font', 'Font')}
          </span>
          <ChevronDown size={14} className="shrink-0" aria-hidden />
        </button>
      }
    >
      <FontList value={isMixed ? undefined : value} onChoose={onChange} onDone={() => open(false)} />
    </Popover>
  )
}
