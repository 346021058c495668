import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type FillValue, fillToCss, type GradientType } from '~/shared/drawing/paint/fillValue'
import { brandPalettesQuery } from '~/shared/brand/brandColors'
import { type BrandGradient, type ColorCombination, useKitLooks } from '~/shared/brand/kitLooks'
import { classes } from '~/shared/ui/classes'
import { Tooltip } from '~/shared/ui/Tooltip'

const gradientTypes = new Set<string>(['linear', 'radial', 'conic', 'diamond'])

const gradientFill = ({ gradientType, angle, stops }: BrandGradient): FillValue => ({
  type: gradientTypes.has(gradientType) ? (gradientType as GradientType) : 'linear',
  angle,
  stops,
})

type Props = {
  workspaceId: string
  /** The colours that the work has already. */
  used?: string[]
  /** Before those of the brand. */
  isUsedFirst?: boolean
  /** The present colour. */
  value?: string
  onPick: (fill: FillValue) => void
  /** Where several colours can be taken at once. */
  onCombination?: (colors: string[]) => void
  disableGradient?: boolean
}

/** The colours of the active kit and of all palettes, then those in use, then the combinations of the kit. */
export function FillSwatches(props: Props) {
  const { workspaceId, used = [], isUsedFirst, value, onPick, onCombination, disableGradient } = props
  const { t } = useTranslation('editor')
  const { data: kit } = useKitLooks(workspaceId)
  const { data: palettes = [] } = useQuery(brandPalettesQuery(workspaceId))
  const ofKit = new Set(kit?.colors.map((color) => color.value))
  const others = isUsedFirst ? used : used.filter((color) => !ofKit.has(color))
  const gradients = disableGradient ? [] : (kit?.gradients ?? [])
  const ofDesign = others.length > 0 && (
    <Group name={t('fill.inDesign', 'In this design')}>
      {others.map((color) => (
        <Swatch
          key={color}
          name={color.toUpperCase()}
          look={color}
          isChosen={color === value}
          onClick={() => onPick({ type: 'solid', color })}
        />
      ))}
    </Group>
  )
  return (
    <div className="grid gap-2.5">
      {isUsedFirst && ofDesign}
      {kit && kit.colors.length + gradients.length > 0 && (
        <Group name={kit.name}>
          {kit.colors.map(({ value: color, label }) => (
            <Swatch
              key={color}
              name={label}
              look={color}
              isChosen={color === value}
              onClick={() => onPick({ type: 'solid', color })}
            />
          ))}
          {gradients.map((gradient) => (
            <Swatch
              key={`${gradient.name} ${JSON.stringify(gradient.stops)}`}
              name={gradient.name}
              look={fillToCss(gradientFill(gradient))}
              onClick={() => onPick(gradientFill(gradient))}
            />
          ))}
        </Group>
      )}
      {palettes.map(({ id, name, colors }) => (
        <Group key={id} name={name}>
          {colors.map(({ value: color, label }, at) => (
            <Swatch
              // oxlint-disable-next-line react/no-array-index-key -- a palette may have a colour twice
              key={`${color} ${at}`}
              name={label}
              look={color}
              isChosen={color === value}
              onClick={() => onPick({ type: 'solid', color })}
            />
          ))}
        </Group>
      ))}
      {!isUsedFirst && ofDesign}
      {onCombination && kit && kit.combinations.length > 0 && (
        <Group name={t('fill.combinations', 'Combinations')}>
          {kit.combinations.map((combination) => (
            <Combination key={combination.id} combination={combination} onTake={onCombination} />
          ))}
        </Group>
      )}
    </div>
  )
}

function Group({ name, children }: { name: string; children: ReactNode }) {
  return (
    <fieldset className="min-w-0">
      <legend className="pb-1.5 text-xs text-muted-foreground">{name}</legend>
      <div className="flex flex-wrap gap-1.5">{children}</div>
    </fieldset>
  )
}

type SwatchProps = { name: string; look: string; isChosen?: boolean; onClick: () => void }

function Swatch({ name, look, isChosen, onClick }: SwatchProps) {
  return (
    <Tooltip text={name}>
      <button
        type="button"
        aria-label={name}
        aria-pressed={isChosen}
        onClick={onClick}
        style={{ background: look }}
        className={classes(
          'touch-target relative size-6 rounded-full',
          isChosen ? 'ring-2 ring-primary ring-offset-2 ring-offset-card' : 'ring-1 ring-foreground/15',
        )}
      />
    </Tooltip>
  )
}

type CombinationProps = { combination: ColorCombination; onTake: (colors: string[]) => void }

function Combination({ combination: { name, colors, bgHex }, onTake }: CombinationProps) {
  return (
    <Tooltip text={name}>
      <button
        type="button"
        aria-label={name}
        onClick={() => onTake(colors.map(({ hex }) => hex.toLowerCase()))}
        style={{ background: bgHex }}
        className="flex h-8 items-center gap-0.5 rounded-md px-1.5 ring-1 ring-foreground/15 hover:ring-2 hover:ring-primary"
      >
        {colors.map(({ hex, name: called }) => (
          <span key={`${called} ${hex}`} className="h-5 w-3.5 rounded-xs" style={{ background: hex }} />
        ))}
      </button>
    </Tooltip>
  )
}
