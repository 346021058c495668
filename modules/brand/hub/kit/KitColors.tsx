/*
 * Lays out the colours of a kit as bands of tiles, solid ones first and gradients after them. With
 * `onChange` each tile opens an editor in a popover and two tools add colours; without it the
 * tiles are ColorTiles, which can open the ColorSheet. The list belongs to the caller: adding,
 * editing and removing each hand a whole new array to `onChange`, and only which popover or sheet
 * is open is kept here.
 */
import { useState, type CSSProperties, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { BrandColor } from '~/packages/core/brand/brandKitEdits'
import { classes } from '~/shared/ui/classes'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { Popover } from '~/shared/ui/Popover'
import { ColorEditor } from './ColorEditor'
import { ColorSheet } from './ColorSheet'
import { ColorTile } from './ColorTile'
import { SheetTools } from './SheetTools'
import { lookOf, tileClass, TileWords } from './colorLook'

type Props = {
  colors: BrandColor[]
  /** The colours are edited: each opens its editor. */
  onChange?: (colors: BrandColor[]) => void
  /** What else the menu of a colour offers. */
  entriesOf?: (color: BrandColor) => MenuEntry[]
}

const solid = (): BrandColor => ({ id: crypto.randomUUID(), name: '', type: 'solid', hex: '#31558c' })
/**
 * Begins with the first two solid colours of the kit, at positions 0 and 100. With one solid
 * colour the second stop falls back to "#9fb8b2", with none both defaults are used. The gradient's
 * own `hex` is that of its first stop.
 */
const gradient = (colors: BrandColor[]): BrandColor => {
  const [from = '#31558c', to = '#9fb8b2'] = colors.filter(({ type }) => type === 'solid').map(({ hex }) => hex)
  const stops = [from, to].map((color, index) => ({ color, position: index * 100, opacity: 100 }))
  return { id: crypto.randomUUID(), name: '', type: 'gradient', hex: from, gradientType: 'linear', angle: 90, stops }
}

/** The colours by name as one band, gradients beside it. */
export function KitColors({ colors, onChange, entriesOf }: Props) {
  const { t } = useTranslation('brand')
  const [opened, setOpened] = useState<BrandColor>()
  /** The new colour, whose editor is open at once. */
  const [added, setAdded] = useState<string>()
  // The id is remembered as well, so that the popover of the new tile is held open as soon as the
  // caller passes the longer list back. Its first change of state clears `added`, and from then on
  // the popover gets no `isOpen`, like the others.
  const add = (color: BrandColor, name: string) => {
    onChange?.([...colors, { ...color, name }])
    setAdded(color.id)
  }
  const isSolid = ({ type }: BrandColor) => type === 'solid'
  /** "#33483F", or for a gradient "Ochre to Terracotta, 160°". */
  const valueOf = (color: BrandColor) => {
    if (isSolid(color)) return color.hex.toUpperCase()
    // A stop that matches a solid colour of the kit is called by its name, any other by its hex.
    const names = (color.stops ?? []).map((stop) => nameOf(stop.color, colors))
    if (names.length === 0) return t('kit.gradient', 'Gradient')
    const [from, to] = [names[0], names.at(-1)]
    // Up to two stops read as "A to B", three or more as "A – B – C". The angle follows only where
    // the gradient is not radial; a missing angle or 0 is written as 90°.
    const way = names.length > 2 ? names.join(' – ') : t('kit.fromTo', '{{from}} to {{to}}', { from, to })
    return color.gradientType === 'radial' ? way : `${way}, ${color.angle || 90}°`
  }
  const draw = (color: BrandColor) =>
    onChange ? (
      <Popover
        label={color.name}
        isOpen={added === color.id ? true : undefined}
        onOpenChange={added === color.id ? () => setAdded(undefined) : undefined}
        trigger={
          <button type="button" style={lookOf(color)} className={tileClass}>
            <TileWords name={color.name} value={valueOf(color)} />
          </button>
        }
      >
        <ColorEditor
          color={color}
          onChange={(next) => onChange(colors.map((one) => (one.id === next.id ? next : one)))}
          onRemove={() => onChange(colors.filter(({ id }) => id !== color.id))}
        />
      </Popover>
    ) : (
      <ColorTile color={color} value={valueOf(color)} onOpen={() => setOpened(color)} entries={entriesOf?.(color)} />
    )
  // Split only for display. Edits go through the full `colors`, so the stored order stays as it is
  // even where solid colours and gradients alternate.
  const [plain, gradients] = [colors.filter(isSolid), colors.filter((color) => !isSolid(color))]
  return (
    <div data-tour="brand-colors" className="flex flex-wrap gap-3">
      {onChange && (
        <SheetTools
          tools={[
            {
              name: t('color', 'Color'),
              label: t('kit.addColor', 'Add color'),
              onClick: () => add(solid(), t('kit.newColor', 'New color')),
            },
            {
              name: t('kit.gradient', 'Gradient'),
              label: t('kit.addGradient', 'Add gradient'),
              onClick: () => add(gradient(colors), t('kit.newGradient', 'New gradient')),
            },
          ]}
        />
      )}
      {plain.length > 0 && (
        <Band isWide count={plain.length}>
          {plain.map((color) => (
            <li key={color.id}>{draw(color)}</li>
          ))}
        </Band>
      )}
      {gradients.length > 0 && (
        <Band isWide={gradients.length > 2} count={gradients.length}>
          {gradients.map((color) => (
            <li key={color.id}>{draw(color)}</li>
          ))}
        </Band>
      )}
      {colors.length === 0 && !onChange && (
        <p className="text-sm text-muted-foreground lg:pt-2">{t('kit.noColors', 'This kit has no colors yet')}</p>
      )}
      {opened && <ColorSheet color={opened} onClose={() => setOpened(undefined)} />}
    </div>
  )
}

const mostInRow = 7

/** Tiles side by side; many of them in rows of about the same length. */
function Band({ count, isWide, children }: { count: number; isWide: boolean; children: ReactNode }) {
  // First the number of rows, then the tiles in each: 8 colours need ceil(8 / 7) = 2 rows and so
  // get 4 columns, not 7 and a lone one; 15 get 3 rows of 5. `count` must be above 0, since 0 / 0
  // gives NaN; both callers check the length first. The columns apply from the lg width on.
  const columns = Math.ceil(count / Math.ceil(count / mostInRow))
  return (
    <ul
      style={{ '--columns': columns } as CSSProperties}
      className={classes(
        'grid w-full overflow-hidden rounded-lg lg:grid-cols-[repeat(var(--columns),minmax(0,1fr))]',
        isWide ? 'xl:min-w-100 xl:flex-1' : 'xl:w-[calc(var(--columns)*176px)]',
      )}
    >
      {children}
    </ul>
  )
}

/**
 * The first solid colour with this hex wins, whatever the case of its letters. Gradients are
 * passed over, because they carry the hex of a stop too and could otherwise lend their name to it.
 */
const nameOf = (hex: string, all: BrandColor[]): string =>
  all.find((one) => one.type === 'solid' && one.hex.toLowerCase() === hex.toLowerCase())?.name ?? hex.toUpperCase()
