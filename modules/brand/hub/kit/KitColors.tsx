import { Blend, Plus } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { BrandColor } from '~/packages/core/brand/brandKitEdits'
import { classes } from '~/shared/ui/classes'
import { Button } from '~/shared/ui/Button'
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
}

const solid = (): BrandColor => ({ id: crypto.randomUUID(), name: '', type: 'solid', hex: '#31558c' })
const gradient = (colors: BrandColor[]): BrandColor => {
  const [from = '#31558c', to = '#9fb8b2'] = colors.filter(({ type }) => type === 'solid').map(({ hex }) => hex)
  const stops = [from, to].map((color, index) => ({ color, position: index * 100, opacity: 100 }))
  return { id: crypto.randomUUID(), name: '', type: 'gradient', hex: from, gradientType: 'linear', angle: 90, stops }
}

/** The colours by name as one band, gradients beside it. */
export function KitColors({ colors, onChange }: Props) {
  const { t } = useTranslation('brand')
  const [opened, setOpened] = useState<BrandColor>()
  /** The new colour, whose editor is open at once. */
  const [added, setAdded] = useState<string>()
  const add = (color: BrandColor, name: string) => {
    onChange?.([...colors, { ...color, name }])
    setAdded(color.id)
  }
  const isSolid = ({ type }: BrandColor) => type === 'solid'
  const draw = (color: BrandColor) =>
    onChange ? (
      <Popover
        label={color.name}
        isOpen={added === color.id ? true : undefined}
        onOpenChange={added === color.id ? () => setAdded(undefined) : undefined}
        trigger={
          <button type="button" style={lookOf(color)} className={tileClass}>
            <TileWords name={color.name} value={valueOf(color, colors, t('kit.gradient', 'Gradient'))} />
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
      <ColorTile
        color={color}
        value={valueOf(color, colors, t('kit.gradient', 'Gradient'))}
        onOpen={() => setOpened(color)}
      />
    )
  const [plain, gradients] = [colors.filter(isSolid), colors.filter((color) => !isSolid(color))]
  return (
    <div data-tour="brand-colors" className="flex gap-3 max-xl:flex-wrap">
      {onChange && (
        <SheetTools>
          <Button size="sm" icon={Plus} onClick={() => add(solid(), t('kit.newColor', 'New color'))}>
            {t('kit.addColor', 'Add color')}
          </Button>
          <Button size="sm" icon={Blend} onClick={() => add(gradient(colors), t('kit.newGradient', 'New gradient'))}>
            {t('kit.addGradient', 'Add gradient')}
          </Button>
        </SheetTools>
      )}
      {plain.length > 0 && (
        <Band isWide>
          {plain.map((color) => (
            <li key={color.id}>{draw(color)}</li>
          ))}
        </Band>
      )}
      {gradients.length > 0 && (
        <Band>
          {gradients.map((color) => (
            <li key={color.id}>{draw(color)}</li>
          ))}
        </Band>
      )}
      {colors.length === 0 && !onChange && (
        <p className="text-sm text-muted-foreground">{t('kit.noColors', 'This kit has no colors yet')}</p>
      )}
      {opened && <ColorSheet color={opened} onClose={() => setOpened(undefined)} />}
    </div>
  )
}

const Band = ({ isWide, children }: { isWide?: boolean; children: ReactNode }) => (
  <ul
    className={classes(
      'grid w-full overflow-hidden rounded-lg lg:grid-cols-[repeat(auto-fit,minmax(116px,1fr))]',
      isWide ? 'xl:flex-1' : 'xl:w-auto xl:min-w-44 xl:auto-cols-[176px] xl:grid-flow-col xl:grid-cols-none',
    )}
  >
    {children}
  </ul>
)

/** "#33483F", or for a gradient "Ochre to Terracotta, 160°". */
function valueOf(color: BrandColor, all: BrandColor[], gradientName: string): string {
  if (color.type === 'solid') return color.hex.toUpperCase()
  const nameOf = (hex: string) =>
    all.find((one) => one.type === 'solid' && one.hex.toLowerCase() === hex.toLowerCase())?.name ?? hex.toUpperCase()
  const names = (color.stops ?? []).map((stop) => nameOf(stop.color))
  const angle = color.gradientType === 'radial' ? '' : `, ${color.angle || 90}°`
  return names.length > 0 ? `${names.join(' – ')}${angle}` : gradientName
}
