import { Palette, Plus, X } from 'lucide-react'
import { useState } from 'react'
import type { BrandColor } from '~/packages/core/brand/brandKitEdits'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import type { PersonalPalette } from '~/shared/brand/personalKit'
import { usePersonalBrandKit } from '~/shared/brand/usePersonalBrandKit'
import { Button } from '~/shared/ui/Button'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { Skeleton } from '~/shared/ui/Skeleton'
import { TextField } from '~/shared/ui/TextField'
import { usePersonalKitChange } from './usePersonalKitChange'

const newColor = (): BrandColor => ({ id: crypto.randomUUID(), name: '', type: 'solid', hex: '#33483f' })

/** A person's own colours, in palettes. Each change is kept at once. */
export function PersonalColors() {
  const { t } = useTranslation('brand')
  const { formData, kitId, isLoading, isError, refetch } = usePersonalBrandKit()
  if (isLoading) return <Skeleton rows={6} />
  if (isError)
    return (
      <ErrorState title={t('personal.kitsFailed', 'Your kits could not be loaded')} onRetry={() => void refetch()} />
    )
  return <Palettes kitId={kitId} stored={formData.colors.palettes} />
}

function Palettes({ kitId, stored }: { kitId: string | null; stored: PersonalPalette[] }) {
  const { t } = useTranslation('brand')
  const { save, isBeginning } = usePersonalKitChange(kitId)
  const [palettes, setPalettes] = useState(stored)
  const keep = (next: PersonalPalette[]) => {
    const named = next.map((palette) => ({
      ...palette,
      colors: palette.colors.map((color) => ({ ...color, name: color.name.trim() || color.hex.toUpperCase() })),
    }))
    save({ colors: { colors: named.flatMap(({ colors }) => colors), palettes: named } })
  }
  const change = (next: PersonalPalette[]) => {
    setPalettes(next)
    keep(next)
  }
  const withPalette = (id: string, part: Partial<PersonalPalette>) =>
    palettes.map((palette) => (palette.id === id ? { ...palette, ...part } : palette))
  const add = () =>
    change([
      ...palettes,
      {
        id: crypto.randomUUID(),
        name: palettes.length > 0 ? t('colors.newPalette', 'New palette') : t('studio:myAssets.myColors', 'My Colors'),
        colors: [newColor()],
      },
    ])
  if (palettes.length === 0)
    return (
      <EmptyState
        icon={Palette}
        title={t('personal.noColors', 'No colors yet')}
        text={t('personal.colorsText', 'Wherever you choose a color in a template, yours are there, too')}
        actions={
          <Button variant="primary" icon={Plus} loading={isBeginning} onClick={add}>
            {t('personal.addColor', 'Add color')}
          </Button>
        }
      />
    )
  return (
    <div className="grid max-w-form gap-8">
      {palettes.map((palette) => (
        <PaletteFields
          key={palette.id}
          palette={palette}
          onTry={(part) => setPalettes(withPalette(palette.id, part))}
          onKeep={() => keep(palettes)}
          onChange={(part) => change(withPalette(palette.id, part))}
          onRemove={() => change(palettes.filter(({ id }) => id !== palette.id))}
        />
      ))}
      <span>
        <Button icon={Plus} disabled={isBeginning} onClick={add}>
          {t('colors.newPalette', 'New palette')}
        </Button>
      </span>
    </div>
  )
}

type PaletteProps = {
  palette: PersonalPalette
  /** While somebody types, or moves within the colour. */
  onTry: (part: Partial<PersonalPalette>) => void
  onKeep: () => void
  onChange: (part: Partial<PersonalPalette>) => void
  onRemove: () => void
}

function PaletteFields({ palette: { name, colors }, onTry, onKeep, onChange, onRemove }: PaletteProps) {
  const { t } = useTranslation('brand')
  const { data: swatches } = useBrandSwatches(useWorkspaceId())
  const withColor = (id: string, part: Partial<BrandColor>) =>
    colors.map((color) => (color.id === id ? { ...color, ...part } : color))
  return (
    <section aria-label={name} className="grid gap-3">
      <div className="flex items-end gap-2">
        <TextField
          label={t('personal.paletteName', 'Palette')}
          maxLength={200}
          value={name}
          onChange={(next) => onTry({ name: next })}
          onBlur={onKeep}
        />
        <IconButton icon={X} label={t('personal.removePalette', 'Remove {{name}}', { name })} onClick={onRemove} />
      </div>
      <ul className="grid gap-2">
        {colors.map((color) => (
          <li key={color.id} className="flex items-center gap-2">
            <div className="w-36 shrink-0">
              <ColorPicker
                hideLabel
                label={t('color', 'Color')}
                swatches={swatches}
                value={color.hex}
                onChange={(hex) => onTry({ colors: withColor(color.id, { hex }) })}
                onCommit={(hex) => onChange({ colors: withColor(color.id, { hex }) })}
              />
            </div>
            <div className="min-w-0 flex-1">
              <TextField
                hideLabel
                label={t('colors.colorName', 'Name of the color')}
                placeholder={t('colors.colorName', 'Name of the color')}
                maxLength={200}
                value={color.name}
                onChange={(next) => onTry({ colors: withColor(color.id, { name: next }) })}
                onBlur={onKeep}
              />
            </div>
            <IconButton
              icon={X}
              label={t('personal.removeColor', 'Remove {{name}}', { name: color.name || color.hex })}
              onClick={() => onChange({ colors: colors.filter(({ id }) => id !== color.id) })}
            />
          </li>
        ))}
      </ul>
      <span>
        <Button size="sm" icon={Plus} onClick={() => onChange({ colors: [...colors, newColor()] })}>
          {t('personal.addColor', 'Add color')}
        </Button>
      </span>
    </section>
  )
}
