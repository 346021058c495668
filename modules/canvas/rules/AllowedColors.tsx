/*
 * Lets an editor limit which colors people may pick for the chosen elements. AllowedColorList is
 * the plain view: it holds the state of the picker and reports additions and removals through
 * callbacks. AllowedColors feeds it with the list that the elements share and turns each callback
 * into a rule write, worked out per element from that element's own list. Nothing is stored while
 * the picker is open; a color reaches the rules when it closes.
 */
import { Plus, X } from 'lucide-react'
import { useRef, useState } from 'react'
import { ColorPanel } from '~/shared/ui/ColorPanel'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import type { PermissionMap } from '~/shared/drawing/permissions/atomicPermission'
import { textsIn } from '~/packages/core/templates/rules/replacementSource'
import { Button } from '~/shared/ui/Button'
import { FieldPopover } from '~/shared/ui/FieldPopover'
import type { ElementRules } from './useElementRules'

/**
 * What the picker shows on opening. It counts as a choice only if the panel reports it through
 * onChange.
 */
const firstColor = '#3b82f6'

type ListProps = {
  /**
   * Each color doubles as the React key of its button, so a color should occur once.
   */
  colors: string[]
  onAddColor: (color: string) => void
  onRemoveColor: (color: string) => void
  disabled?: boolean
}

/** The colours that people can choose from. One is added once its picker closes. */
export function AllowedColorList({ colors, onAddColor, onRemoveColor, disabled }: ListProps) {
  const { t } = useTranslation('rules')
  const { effectiveWorkspaceId } = useCanvasEditor()
  const { data: swatches } = useBrandSwatches(effectiveWorkspaceId)
  const [isOpen, setOpen] = useState(false)
  const [shown, setShown] = useState(firstColor)
  // Holds what was really picked, apart from the shown color, so that opening and closing the
  // picker without touching it adds nothing.
  const chosen = useRef<string>(undefined)
  function open(): void {
    // Forgets the pick of the last opening; otherwise closing again untouched would hand that
    // color over once more.
    chosen.current = undefined
    setShown(firstColor)
    setOpen(true)
  }
  function close(): void {
    setOpen(false)
    const color = chosen.current
    // Case is ignored, so with "#FF0000" in the list a picked "#ff0000" is dropped.
    if (color && !colors.some((known) => known.toLowerCase() === color.toLowerCase())) onAddColor(color)
  }
  return (
    <div className="flex flex-wrap items-center gap-1.5">
      {colors.map((color) => (
        <button
          key={color}
          type="button"
          disabled={disabled}
          aria-label={t('colors.remove', 'Remove {{color}}', { color })}
          title={t('colors.remove', 'Remove {{color}}', { color })}
          onClick={() => onRemoveColor(color)}
          style={{ background: color }}
          className="group/color touch-target relative flex size-6 items-center justify-center rounded-full ring-1 ring-foreground/15"
        >
          <span className="rounded-full bg-raised p-0.5 text-foreground opacity-0 group-hover/color:opacity-100 group-focus-visible/color:opacity-100">
            <X size={10} aria-hidden />
          </span>
        </button>
      ))}
      <FieldPopover
        isOpen={isOpen}
        onClose={close}
        label={t('colors.add', 'Add color')}
        field={
          <Button size="xs" variant="soft" icon={Plus} disabled={disabled} onClick={isOpen ? close : open}>
            {t('colors.add', 'Add color')}
          </Button>
        }
      >
        <ColorPanel
          value={shown}
          swatches={swatches}
          onChange={(color) => {
            // The ref is what close reads; the state beside it only redraws the panel.
            chosen.current = color
            setShown(color)
          }}
        />
      </FieldPopover>
    </div>
  )
}

/**
 * The list under "colors" wins; "colors-library" is read only where "colors" is null or undefined.
 */
const colorsOf = (entry: PermissionMap) => textsIn(entry.colors ?? entry['colors-library'])

/** Without any, every colour is open to whoever may change it. What is changed for several elements leaves the rest of each. */
export function AllowedColors({ rules }: { rules: ElementRules }) {
  const { t } = useTranslation('rules')
  const shared = rules.shared(colorsOf)
  const isMixed = shared === 'differs'
  // Differing lists show as no swatches at all, so nothing can be removed then, but a color can
  // still be added to all of them.
  const colors = isMixed ? [] : shared
  // The change runs on each element's own list: adding green to one with red and one with blue
  // gives red and green, and blue and green.
  const write = (change: (colors: string[]) => string[]) =>
    rules.write((_, entry) => {
      const next = change(colorsOf(entry))
      // An empty list is stored as undefined, which opens all colors again. "colors-library" is
      // cleared in the same write, as colorsOf would otherwise fall back to it once "colors" is
      // gone.
      return { colors: next.length > 0 ? next : undefined, 'colors-library': undefined }
    })
  return (
    <>
      <p className="text-xs text-muted-foreground">
        {isMixed ? (
          <>
            <span aria-hidden>— </span>
            {t('colors.differ', 'These texts have different colors to choose from.')}
          </>
        ) : colors.length > 0 ? (
          t('colors.only', 'People choose one of these colors.')
        ) : (
          t('colors.any', 'People choose any color. Add some, and they choose one of those.')
        )}
      </p>
      <AllowedColorList
        colors={colors}
        onAddColor={(color) => write((known) => [...new Set([...known, color])])}
        onRemoveColor={(color) => write((known) => known.filter((one) => one !== color))}
      />
    </>
  )
}
