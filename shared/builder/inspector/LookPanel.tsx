import { AlignCenter, AlignLeft, AlignRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { type PartStyle, usePartStyle } from '~/shared/builder/parts/usePartStyle'
import { partKind } from '~/shared/builder/parts/partNames'
import { CompactFillPicker } from '~/shared/drawing/fill/CompactFillPicker'
import { type FillValue, fillToCss } from '~/shared/drawing/paint/fillValue'
import { readColor } from '~/packages/core/brand/readColor'
import { leadingColors, useBrandSwatches } from '~/shared/brand/brandColors'
import { offeredFonts, useBrandFonts } from '~/shared/fonts/brandFonts'
import { fontFamiliesOf, fontStack } from '~/packages/core/documents/webFonts'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { ChoiceField, ClearButton, PanelSection, PixelField } from './fields'
import { PhoneSection } from './PhoneSection'

/** Upwards is an angle, too, which the fill would take for none. */
const upright = (fill: FillValue): FillValue =>
  fill.angle === 0 && (fill.type === 'linear' || fill.type === 'diamond') ? { ...fill, angle: 360 } : fill

function ColumnsSection({ style }: { style: PartStyle }) {
  const { t } = useTranslation('builder')
  const tracks = style
    .read('grid-template-columns')
    .split(/\s+(?![^(]*\))/)
    .filter(Boolean).length
  return (
    <PanelSection title={t('look.columns', 'Columns')}>
      <div className="grid grid-cols-2 gap-2">
        <NumberField
          inset
          size="sm"
          label={t('look.number', 'Number')}
          min={1}
          max={12}
          decimals={0}
          value={tracks}
          onChange={(count) => count && style.preview({ 'grid-template-columns': `repeat(${count}, minmax(0, 1fr))` })}
          onCommit={() => {
            style.commit()
            // On phones they stay below each other, until somebody wants it otherwise.
            if (style.device === 'desktop' && !style.own('mobile')['grid-template-columns'])
              style.set({ 'grid-template-columns': 'repeat(1, minmax(0, 1fr))' }, 'mobile')
          }}
        />
        <PixelField style={style} names={['column-gap', 'row-gap']} label={t('look.gap', 'Gap')} />
      </div>
    </PanelSection>
  )
}

function SpaceSection({ style }: { style: PartStyle }) {
  const { t } = useTranslation('builder')
  return (
    <PanelSection title={t('look.space', 'Space')}>
      <div className="grid grid-cols-2 gap-2">
        <PixelField style={style} names={['padding-top']} label={t('look.top', 'Top')} />
        <PixelField style={style} names={['padding-bottom']} label={t('look.bottom', 'Bottom')} />
        <PixelField style={style} names={['padding-left', 'padding-right']} label={t('look.sides', 'Sides')} />
        <PixelField style={style} names={['margin-bottom']} label={t('look.below', 'Below')} min={-200} />
      </div>
    </PanelSection>
  )
}

function FillSection({ style }: { style: PartStyle }) {
  const { t } = useTranslation('builder')
  const { workspaceId } = usePageEditor()
  const { data } = useBrandSwatches(workspaceId)
  const swatches = leadingColors(data)
  const picture = style.read('background-image')
  const color = style.read('background-color')
  const value = picture && picture !== 'none' ? picture : color === 'rgba(0, 0, 0, 0)' ? 'transparent' : color
  const styleOf = (fill: FillValue): Record<string, string> => {
    const css = fillToCss(upright(fill))
    return fill.type === 'solid' ? { 'background-color': css, 'background-image': 'none' } : { 'background-image': css }
  }
  const shown = readColor(color)
  const own = style.own()
  const words = t('look.fill', 'Fill')
  const clear = () => style.set({ 'background-color': '', 'background-image': '' })
  return (
    <PanelSection
      title={words}
      end={(own['background-color'] || own['background-image']) && <ClearButton label={words} onClear={clear} />}
    >
      <CompactFillPicker
        value={shown && (!picture || picture === 'none') && color !== 'rgba(0, 0, 0, 0)' ? shown : value}
        onChange={(fill) => style.preview(styleOf(fill))}
        onCommit={style.commit}
      />
      {swatches.length > 0 && (
        <div className="flex flex-wrap gap-2">
          {swatches.slice(0, 8).map(({ value: own, label }) => (
            <button
              key={own}
              type="button"
              aria-label={label}
              title={label}
              aria-pressed={own === shown}
              onClick={() => style.set(styleOf({ type: 'solid', color: own }))}
              style={{ background: own }}
              className="touch-target relative size-6 rounded-full ring-1 ring-foreground/15 aria-pressed:ring-2 aria-pressed:ring-primary aria-pressed:ring-offset-2 aria-pressed:ring-offset-card"
            />
          ))}
        </div>
      )}
    </PanelSection>
  )
}

function TextSection({ style }: { style: PartStyle }) {
  const { t } = useTranslation('builder')
  const { workspaceId } = usePageEditor()
  const { data: brand } = useBrandFonts(workspaceId)
  const [family = ''] = fontFamiliesOf(style.read('font-family').replaceAll('"', "'")) ?? []
  const groups = {
    brand: t('editor:fonts.brand', 'Brand'),
    used: t('look.fontHere', 'Here'),
    all: t('editor:fonts.all', 'All fonts'),
  }
  const weight = style.read('font-weight')
  const weights = [...new Set(['400', '500', '600', '700', '800', weight])].filter(Boolean).toSorted()
  const alignment = style.read('text-align')
  const isAtRight =
    alignment === 'right' || (alignment !== 'left' && (alignment === 'end') !== (style.read('direction') === 'rtl'))
  return (
    <PanelSection title={t('parts.text', 'Text')}>
      <ChoiceField
        label={t('look.font', 'Font')}
        value={family}
        options={offeredFonts(brand?.families ?? [], family ? [family] : []).map(({ family: name, group }) => ({
          value: name,
          label: name,
          group: groups[group],
        }))}
        onChange={(name) => style.set({ 'font-family': fontStack([name]) })}
      />
      <div className="grid grid-cols-2 gap-2">
        <PixelField style={style} names={['font-size']} label={t('look.size', 'Size')} min={6} />
        <Select
          inset
          hideLabel
          size="sm"
          label={t('look.weight', 'Weight')}
          value={weight}
          options={weights.map((value) => ({ value, label: value }))}
          onChange={(next) => style.set({ 'font-weight': next })}
        />
      </div>
      <CompactFillPicker
        disableGradient
        label={t('look.color', 'Text color')}
        value={readColor(style.read('color')) ?? '#000000'}
        onChange={(color) => style.preview({ color })}
        onCommit={style.commit}
      />
      <SegmentedRadioGroup
        size="sm"
        hideLabel
        label={t('look.align', 'Alignment')}
        value={alignment === 'center' ? 'center' : isAtRight ? 'right' : 'left'}
        onChange={(side) => style.set({ 'text-align': side })}
        options={[
          { value: 'left', label: t('look.left', 'Left'), icon: AlignLeft },
          { value: 'center', label: t('look.center', 'Center'), icon: AlignCenter },
          { value: 'right', label: t('look.right', 'Right'), icon: AlignRight },
        ]}
      />
    </PanelSection>
  )
}

function ShapeSection({ style }: { style: PartStyle }) {
  const { t } = useTranslation('builder')
  return (
    <PanelSection title={t('look.shape', 'Shape')}>
      <div className="grid grid-cols-2 gap-2">
        <PixelField style={style} names={['width']} label={t('look.width', 'Width')} min={1} />
        <PixelField style={style} names={['border-radius']} label={t('look.corners', 'Corners')} />
      </div>
    </PanelSection>
  )
}

const written = new Set(['heading', 'text', 'link', 'button', 'list', 'cell', 'field'])

/** How the chosen part looks, as far as it can be set for a part of its kind. */
export function LookPanel() {
  const { kind: editor } = usePageEditor()
  const style = usePartStyle()
  const { part } = style
  if (!part) return null
  const kind = partKind(part)
  const isPicture = kind === 'picture' || kind === 'film'
  return (
    <div key={part.getId()}>
      {style.read('display') === 'grid' && <ColumnsSection style={style} />}
      {written.has(kind) && <TextSection style={style} />}
      {isPicture || kind === 'button' ? <ShapeSection style={style} /> : null}
      {!isPicture && <SpaceSection style={style} />}
      {!isPicture && <FillSection style={style} />}
      {editor === 'website' && <PhoneSection style={style} />}
    </div>
  )
}
