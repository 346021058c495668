import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { BrandTypographyStyle } from '~/shared/brand/brandKits'
import { classes } from '~/shared/ui/classes'
import { Combobox } from '~/shared/ui/Combobox'
import { NumberField } from '~/shared/ui/NumberField'
import { offeredFonts, useTextFonts } from './brandFonts'
import { closestFontWeight } from './fontWeights'
import { WeightField } from './WeightField'

type Style = Omit<BrandTypographyStyle, 'key'>

type Props = {
  style: Style
  onChange: (part: Partial<Style>) => void
  /** Once a change is finished: for editors, which keep a history. */
  onCommit?: () => void
  /** Three fields in a row. */
  isWide?: boolean
  /** Stands beside the others. */
  children?: ReactNode
}

/** How a text style looks: typeface, weight, size, line height and spacing. */
export function TypographyFields({ style, onChange, onCommit, isWide, children }: Props) {
  const { t } = useTranslation('editor')
  const { data } = useTextFonts(useWorkspaceId())
  const { fontFamily, fontWeight = '400', fontSize, lineHeight, letterSpacing = 0 } = style
  const families = offeredFonts(data?.families ?? [], fontFamily ? [fontFamily] : [])
  const set = (part: Partial<Style>) => {
    onChange(part)
    onCommit?.()
  }
  return (
    <div className={classes('grid grid-cols-2 gap-2', isWide && 'sm:grid-cols-3')}>
      <div className={classes(!isWide && 'col-span-2')}>
        <Combobox
          size="sm"
          hideLabel
          label={t('text.font', 'Font')}
          placeholder={t('text.font', 'Font')}
          options={families.map(({ family }) => ({ value: family, label: family }))}
          value={fontFamily}
          onChange={(family) =>
            family && set({ fontFamily: family, fontWeight: closestFontWeight(family, fontWeight) })
          }
        />
      </div>
      <WeightField family={fontFamily} value={fontWeight} onChange={(weight) => set({ fontWeight: weight })} />
      {children}
      <NumberField
        inset
        label={t('text.size', 'Size')}
        unit=" px"
        min={1}
        max={2000}
        decimals={1}
        value={fontSize ?? null}
        onChange={(size) => onChange({ fontSize: size ?? undefined })}
        onCommit={onCommit}
      />
      <NumberField
        inset
        label={t('text.lineHeight', 'Line height')}
        min={0.5}
        max={4}
        step={0.05}
        value={lineHeight ?? null}
        onChange={(height) => onChange({ lineHeight: height ?? undefined })}
        onCommit={onCommit}
      />
      <NumberField
        inset
        label={t('text.spacing', 'Spacing')}
        unit="%"
        min={-50}
        max={200}
        decimals={1}
        value={Math.round(letterSpacing * 1000) / 10}
        onChange={(percent) => onChange({ letterSpacing: percent ? percent / 100 : undefined })}
        onCommit={onCommit}
      />
    </div>
  )
}
