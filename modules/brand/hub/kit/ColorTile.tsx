/*
 * Draws one colour as a tile whose click depends on the page width: from 64rem it copies the main
 * value, below that it calls onOpen. The wide layout also lays a menu over the corner, with copy
 * entries, whatever the caller adds and the details. Tile and menu share one copy state, so a copy
 * from either replaces the text below the name with a confirmation.
 */
import { Check, Ellipsis, Info } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type BrandColor, gradientCss } from '~/packages/core/brand/brandKitEdits'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { colorValues } from './kitDraft'
import { lookOf, tileClass, TileWords } from './colorLook'
import { useCopied } from './useCopied'

type Props = {
  color: BrandColor
  /** What stands below the name. */
  value: string
  /** Shows all its values; narrow pages have no room for a menu. */
  onOpen: () => void
  /**
   * They stand between the dividing line and the details; without them the menu still offers
   * copying and details.
   */
  entries?: MenuEntry[]
}

/** A colour of a kit: a click copies it. */
export function ColorTile({ color, value, onOpen, entries = [] }: Props) {
  const { t } = useTranslation('brand')
  const { copied, copy } = useCopied()
  // Decides together what a click does, whether a screen reader hears "Copy" and whether the menu
  // exists. Keep the three in step, or a narrow tile would announce a copy while it opens the
  // details.
  const isWide = useMatchMedia('(width >= 64rem)')
  // What a click on a wide tile copies: a solid "#31558c" becomes "#31558C", a gradient its CSS
  // text. It does not depend on the `value` prop, which is only shown.
  const main = color.type === 'solid' ? color.hex.toUpperCase() : gradientCss(color)
  // Its text colour is set again on the menu button, whose faint background is mixed from the
  // current colour.
  const look = lookOf(color)
  return (
    <div className="group/color relative" style={look}>
      <button type="button" onClick={() => (isWide ? void copy(main) : onOpen())} className={tileClass}>
        <TileWords
          name={color.name}
          value={
            copied ? (
              <output className="flex items-center gap-1">
                <Check size={14} aria-hidden />
                {t('copied', 'Copied')}
              </output>
            ) : (
              value
            )
          }
        />
        {isWide && <span className="sr-only">{t('common:copy', 'Copy')}</span>}
      </button>
      {isWide && (
        <span className="absolute end-2 top-2 opacity-0 group-focus-within/color:opacity-100 group-hover/color:opacity-100 has-data-[state=open]:opacity-100 pointer-coarse:opacity-100">
          <DropdownMenu
            align="end"
            trigger={
              <button
                type="button"
                aria-label={t('common:moreFor', 'More for {{name}}', { name: color.name })}
                style={{ color: look.color }}
                className="flex size-7 items-center justify-center rounded-md bg-current/15"
              >
                <Ellipsis size={16} style={{ color: look.color }} aria-hidden />
              </button>
            }
            entries={[
              ...(color.type === 'solid'
                ? colorValues(color).map((one) => ({
                    label: t('kit.copyValue', 'Copy {{label}}', { label: one.label }),
                    text: one.value,
                    onSelect: () => void copy(one.value),
                  }))
                : [{ label: t('kit.copyCss', 'Copy as CSS'), onSelect: () => void copy(main) }]),
              'line',
              ...entries,
              { label: t('kit.details', 'Details'), icon: Info, onSelect: onOpen },
            ]}
          />
        </span>
      )}
    </div>
  )
}
