/*
 * Offers three ribbon groups for objects beside the text: their wrapping and place, their fill and
 * their outline. The groups do not touch the object themselves. They get its present values as
 * props and report a wished change through onChange, mostly as a partial one, so the caller must
 * merge it into what is there. The editor is used only to give the focus back after a colour is
 * picked.
 */
import { PaintBucket, SquareDashed, WrapText } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import type { Place, Wrap } from '~/modules/documents/schema/pictures/pictureMarkup'
import type { Outline } from '~/modules/documents/schema/pictures/vectorPictures'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { keepFocus } from '~/shared/writing/keepFocus'
import { places, wraps } from './pictureActions'
import { ColorButton } from '~/shared/writing/ColorButton'
import { RibbonButton } from './RibbonButton'
import { RibbonGroup } from './RibbonGroup'
import { useColorSwatches } from './useColorSwatches'

/**
 * The present place may be "normal", yet onChange cannot ask for it: it is a state that can be
 * shown but not chosen here.
 */
type Arrangement = { wrap?: Wrap; place?: Place | 'normal' }
type ArrangeProps = Arrangement & { onChange: (arrangement: { wrap?: Wrap; place?: Place }) => void }

/** How the text goes on beside something, and where that stands. */
export function ArrangeGroup({ wrap: now, place: at, onChange }: ArrangeProps) {
  // The centre does not go with square wrapping. Choosing "square" for something centred therefore
  // sends { wrap: "square", place: "left" }, while from any other place only the wrap is sent. The
  // place buttons follow the same rule: all are open for "inline", all but the centre for
  // "square", and none for other wraps.
  const { t } = useTranslation('editor')
  return (
    <RibbonGroup label={t('ribbon.section.arrange', 'Arrange')} folded={{ icon: WrapText, below: 'wide' }}>
      {wraps.map(({ wrap, icon, label }) => (
        <RibbonButton
          key={wrap}
          icon={icon}
          label={t(label.key, label.english)}
          isActive={now === wrap}
          onClick={() => onChange({ wrap, ...(wrap === 'square' && at === 'center' && { place: 'left' }) })}
        />
      ))}
      <div className="flex">
        {places.map(({ place, icon, label }) => (
          <IconButton
            key={place}
            size="xs"
            icon={icon}
            label={t(label.key, label.english)}
            aria-pressed={at === place}
            disabled={now !== 'inline' && (now !== 'square' || place === 'center')}
            onClick={() => onChange({ place })}
            {...keepFocus}
          />
        ))}
      </div>
    </RibbonGroup>
  )
}

type FillProps = { fill: string | null; onChange: (fill: string | null) => void }

/** The ground of a picture, a shape or a text box. Off and on again it has the colour from before. */
export function FillGroup({ fill, onChange }: FillProps) {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const swatches = useColorSwatches()
  // Keeps the latest fill while the fill is off. White serves until a fill has been seen.
  const [last, setLast] = useState('#ffffff')
  // Setting state during render makes React render again at once, and the comparison ends that
  // after one round. A null fill is skipped, which is the point: with #ff0000 switched off, last
  // stays #ff0000, and switching on sends it again.
  if (fill && fill !== last) setLast(fill)
  const label = t('pictureTab.fill', 'Fill')
  return (
    <RibbonGroup label={t('ribbon.section.pictureFill', 'Fill')} folded={{ icon: PaintBucket, below: 'broad' }}>
      <RibbonButton
        icon={PaintBucket}
        label={label}
        isActive={fill !== null}
        onClick={() => onChange(fill === null ? last : null)}
      />
      <ColorButton
        icon={PaintBucket}
        label={t('pictureTab.fillColor', 'Color of the fill')}
        color={fill ?? undefined}
        usual={last}
        disabled={fill === null}
        onChange={(color) => onChange(color ?? null)}
        leadBack={() => void editor.commands.focus()}
        {...swatches}
      />
    </RibbonGroup>
  )
}

type OutlineProps = { outline: Outline; onChange: (outline: Partial<Outline>) => void }

/** The line around something. Whoever chooses its colour or kind wants to see one. */
export function OutlineGroup({ outline, onChange }: OutlineProps) {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const swatches = useColorSwatches()
  const { color, width, style } = outline
  // An outline is visible only with a width above 0 and a style other than "none", so a change
  // through here fills in what is lacking. From width 0 and style "none", picking #ff0000 sends
  // width 2, style "solid" and the colour. The change is spread last, so choosing "none" as the
  // style still wins over "solid".
  const draw = (change: Partial<Outline>) =>
    onChange({ ...(width > 0 ? {} : { width: 2 }), ...(style === 'none' && { style: 'solid' }), ...change })
  // Both fields show the outline as it appears, not as stored: width 0 reads as "None", and style
  // "none" reads as width 0. A removed outline thus keeps its stored width for later. Typing a
  // width above 0 while the style is "none" also sends "solid", whereas an emptied field sends
  // width 0 and leaves the style alone.
  return (
    <RibbonGroup label={t('ribbon.section.outline', 'Outline')} folded={{ icon: SquareDashed, below: 'broad' }}>
      <ColorButton
        icon={SquareDashed}
        label={t('outline.color', 'Color of the outline')}
        color={color}
        usual={color}
        onChange={(next) => (next ? draw({ color: next }) : onChange({ style: 'none' }))}
        leadBack={() => void editor.commands.focus()}
        {...swatches}
      />
      <div className="grid w-28 gap-1">
        <Select
          inset
          hideLabel
          size="sm"
          label={t('outline.style', 'Kind of outline')}
          value={width > 0 ? style : 'none'}
          onChange={(next) => draw({ style: next })}
          options={[
            { value: 'none', label: t('outline.none', 'None') },
            { value: 'solid', label: t('outline.solid', 'Solid') },
            { value: 'dashed', label: t('outline.dashed', 'Dashed') },
            { value: 'dotted', label: t('outline.dotted', 'Dotted') },
          ]}
        />
        <NumberField
          inset
          hideLabel
          label={t('outline.width', 'Width of the outline')}
          unit=" px"
          min={0}
          max={40}
          step={1}
          value={style === 'none' ? 0 : width}
          onChange={(next) => onChange({ width: next ?? 0, ...(next && style === 'none' && { style: 'solid' }) })}
        />
      </div>
    </RibbonGroup>
  )
}
