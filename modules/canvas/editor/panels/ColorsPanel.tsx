import { Shuffle } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { colorsOfDesign } from '~/modules/canvas/colors/designColors'
import { type CuratedPalette, curatedPalettes } from '~/modules/canvas/colors/curatedPalettes'
import { PaletteSwatch } from '~/modules/canvas/colors/PaletteSwatch'
import { ReplaceColor } from '~/modules/canvas/colors/ReplaceColor'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { LockedByRules } from '~/modules/canvas/editor/LockedByRules'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'

const mostAtFirst = 12

/** What is shown while a colour is picked: the others keep their places. */
type Picking = { colors: string[]; old: string; next: string }

/** What a change did not reach. It stands beside the change: the panel is longer than the screen. */
function LeftAlone({ count }: { count: number }) {
  const { t } = useTranslation('editor')
  if (count === 0) return null
  return t('colors.locked', {
    defaultValue_one: '{{count}} element was left alone because it is locked',
    defaultValue_other: '{{count}} elements were left alone because they are locked',
    count,
  })
}

/** The colours of the design: one that is replaced changes wherever it is used, and shows so while it is picked. */
function OwnColors() {
  const { t } = useTranslation('editor')
  const { previewColors, commitColor, effectiveWorkspaceId, isGuest } = useCanvasEditor()
  const { pages } = useCanvasEditorState()
  const { data: swatches } = useBrandSwatches(effectiveWorkspaceId, { enabled: !isGuest })
  const [picking, setPicking] = useState<Picking>()
  const [isWhole, setWhole] = useState(false)
  const [locked, setLocked] = useState(0)
  const latest = useRef('')
  const all = picking?.colors ?? colorsOfDesign(pages)
  const colors = isWhole ? all : all.slice(0, mostAtFirst)
  const pick = (old: string, next: string) => {
    latest.current = next.slice(0, 7)
    setPicking({ colors: all, old, next: latest.current })
    previewColors({ [old]: latest.current })
  }
  const finish = (old: string) => {
    setPicking(undefined)
    if (latest.current) setLocked(commitColor(old, latest.current))
    // A panel also tells that it is left where nothing was picked.
    latest.current = ''
  }
  if (all.length === 0) {
    return <p className="text-sm text-muted-foreground">{t('colors.none', 'Nothing on the pages has a color yet')}</p>
  }
  return (
    <>
      <ul className="grid grid-cols-2 gap-x-2">
        {colors.map((color) => {
          const shown = picking?.old === color ? picking.next.toUpperCase() : color
          return (
            <li key={color} className="flex min-w-0 items-center gap-1.5">
              <PaletteSwatch color={shown} />
              <span className="tnum min-w-0 flex-1 truncate text-xs text-muted-foreground">{shown}</span>
              <ReplaceColor
                color={color}
                next={shown}
                swatches={swatches}
                onChange={(next) => pick(color, next)}
                onCommit={() => finish(color)}
              />
            </li>
          )
        })}
      </ul>
      {all.length > mostAtFirst && (
        <div className="-ms-2.5 pt-1">
          <Button size="sm" variant="ghost" onClick={() => setWhole(!isWhole)}>
            {isWhole
              ? t('colors.fewer', 'Show fewer')
              : t('colors.all', 'Show all {{count}} colors', { count: all.length })}
          </Button>
        </div>
      )}
      <output className="block text-xs text-muted-foreground">
        <LeftAlone count={locked} />
      </output>
    </>
  )
}

type PaletteProps = {
  palette: CuratedPalette
  isChosen: boolean
  locked: number
  onShow: (isShown: boolean) => void
  onChoose: () => void
  onShuffle: () => void
}

function PaletteRow({ palette: { name, colors }, isChosen, locked, onShow, onChoose, onShuffle }: PaletteProps) {
  const { t } = useTranslation('editor')
  return (
    <li className={classes('rounded-md', isChosen && 'bg-primary-soft')}>
      <button
        type="button"
        aria-pressed={isChosen}
        onClick={onChoose}
        onPointerEnter={({ pointerType }) => pointerType === 'mouse' && onShow(true)}
        onPointerLeave={() => onShow(false)}
        onFocus={({ currentTarget }) => currentTarget.matches(':focus-visible') && onShow(true)}
        onBlur={() => onShow(false)}
        className="ring-inset-focus flex w-full items-center gap-3 rounded-md p-2 text-start text-sm hover:bg-hover"
      >
        <span className="flex h-7 w-28 shrink-0 overflow-hidden rounded-sm ring-1 ring-foreground/15">
          {colors.map((color) => (
            <span key={color} className="flex-1" style={{ background: color }} />
          ))}
        </span>
        <span className="min-w-0 truncate">{t(name.key, name.english)}</span>
      </button>
      {isChosen && (
        <div className="flex items-center gap-1.5 px-2 pb-2">
          {colors.map((color) => (
            <PaletteSwatch key={color} color={color} />
          ))}
          <span className="ms-auto">
            <Button size="sm" variant="ghost" icon={Shuffle} onClick={onShuffle}>
              {t('colors.shuffle', 'Shuffle')}
            </Button>
          </span>
        </div>
      )}
      {isChosen && locked > 0 && (
        <output className="block px-2 pb-2 text-xs text-muted-foreground">
          <LeftAlone count={locked} />
        </output>
      )}
    </li>
  )
}

/** Ready-made palettes. Pointed at, one shows the whole design in it; Escape brings the old colours back. */
function Palettes() {
  const editor = useCanvasEditor()
  useCanvasEditorState()
  const { showPalette, applyPalette, shufflePalette, takeBackColors, keepColors } = editor
  const [chosen, setChosen] = useState<{ palette: CuratedPalette; seed: number; locked: number }>()
  const kept = editor.hasPalette() ? chosen : undefined
  const choose = (palette: CuratedPalette, seed = 1) =>
    setChosen({ palette, seed, locked: applyPalette(palette.colors, seed) })
  const takeBack = useEffectEvent((event: KeyboardEvent) => {
    const isShown = editor.design.pageLook.get() !== undefined
    // First it closes what lies over the panel.
    const isCovered = document.querySelector('[role="dialog"]:not([data-sheet]), [role="menu"]') !== null
    if (event.key !== 'Escape' || isCovered || (!isShown && !kept)) return
    event.stopPropagation()
    if (isShown) showPalette()
    else takeBackColors()
  })
  useEffect(() => {
    window.addEventListener('keydown', takeBack, true)
    return () => window.removeEventListener('keydown', takeBack, true)
  }, [])
  useEffect(() => keepColors, [keepColors])
  return (
    <ul className="-mx-2 grid gap-0.5">
      {curatedPalettes.map((palette) => (
        <PaletteRow
          key={palette.name.key}
          palette={palette}
          isChosen={kept?.palette === palette}
          locked={kept?.locked ?? 0}
          onShow={(isShown) => showPalette(isShown && kept?.palette !== palette ? palette.colors : undefined)}
          onChoose={() => choose(palette)}
          onShuffle={() => kept && choose(palette, shufflePalette(palette.colors, kept.seed))}
        />
      ))}
    </ul>
  )
}

/** The colours of the whole design: its own to be replaced, and others for all of it. */
export function ColorsPanel() {
  const { t } = useTranslation('editor')
  const { designPermissions: rules } = useCanvasEditor()
  const { pages } = useCanvasEditorState()
  const isOpen = (page: DesignPage) => page.elements.some((element) => rules.canOnElement(element, 'styleFill', page))
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
      <LockedByRules isLocked={rules.hasRules && !pages.some(isOpen)}>
        <section className="pb-5">
          <h3 className="pb-2 text-sm font-semibold">{t('colors.title', 'Colors of this design')}</h3>
          <OwnColors />
        </section>
        <section>
          <h3 className="text-sm font-semibold">{t('colors.palettes', 'Palettes')}</h3>
          <p className="pb-2 text-xs text-muted-foreground">
            {t('colors.hint', 'Point at one to see the design in it, and click to keep it')}
          </p>
          <Palettes />
        </section>
      </LockedByRules>
    </div>
  )
}
