/*
 * Draws the text part of the inspector: font, size, colour, spacing, alignment, decoration and
 * letter offsets, with the warp fields below. Edits take one of two paths. Character looks go
 * through look and styleText and can apply to the marked letters alone, while settings of the
 * whole text go through set and setText. Both end in show, which chooses between a finished step
 * and a live change. The marked range comes from the shared writing observable, so the fields
 * follow the selection as it moves.
 */
import {
  AlignCenter,
  AlignLeft,
  AlignRight,
  Bold,
  Italic,
  Strikethrough,
  Subscript,
  Superscript,
  Underline,
} from 'lucide-react'
import type { LayerChange } from '~/modules/photos/document/layerCommands'
import type { PhotoLayer, TextData, TextStyle } from '~/modules/photos/model/photoLayer'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { baseStyleOf, styleAtCharacter } from '~/modules/photos/text/styleRuns'
import { moveLetters, setText, styleText } from '~/modules/photos/text/textCommands'
import { useTextFontSources } from '~/modules/photos/text/useTextFontSources'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { useObservable } from '~/shared/editor/observable'
import { hasBold, hasItalic } from '~/shared/fonts/fontWeights'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { Combobox } from '~/shared/ui/Combobox'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { section, sectionHeading } from './section'
import { WarpFields } from './WarpFields'

type Props = { layer: PhotoLayer; textData: TextData; isOff: boolean }

/** The letters that are marked can be moved away from their line. */
function LetterFields({ layer, textData, isOff }: Props) {
  const { t } = useTranslation('photos')
  const { photo, writing } = usePhotoEditor()
  const marked = useObservable(writing)
  // The offsets belong to single letters, so the fields appear only while a range is marked in
  // this very layer. A bare caret, where start equals end, is not enough.
  if (!marked || marked.id !== layer.id || marked.start === marked.end) return null
  // The fields show the offset of the first marked letter, even if the others differ. A letter
  // that was never moved reads as 0, 0.
  const { x, y } = textData.glyphOffsets?.[marked.start] ?? { x: 0, y: 0 }
  // Only the side that was edited is overridden, so changing x keeps the y found in before.
  const set = (next: { x?: number; y?: number }) =>
    photo.runLive(
      moveLetters(photo.content.get(), layer.id, marked, (before) => ({ ...before, ...next })),
      new Set([layer.id]),
    )
  // Rounds for display alone; the stored offset keeps its fraction until the field is edited.
  const field = (side: 'x' | 'y', label: string, value: number) => (
    <NumberField
      label={label}
      inset
      size="sm"
      decimals={0}
      disabled={isOff}
      value={Math.round(value)}
      onChange={(next) => next !== null && set({ [side]: next })}
      onCommit={photo.settle}
    />
  )
  return (
    <>
      <h3 className="text-xs text-muted-foreground">{t('text.letters', 'Move the selected letters')}</h3>
      <div className="grid grid-cols-2 gap-2">
        {field('x', t('effect.aside', 'Sideways'), x)}
        {field('y', t('effect.down', 'Down'), y)}
      </div>
    </>
  )
}

/**
 * Picks a font family from those on offer, grouped by where they come from. An empty choice is not
 * passed on, so the text always keeps a family.
 */
function FontField({
  family,
  isOff,
  onChange,
}: {
  family: string
  isOff: boolean
  onChange: (family: string) => void
}) {
  const { t } = useTranslation('photos')
  const { photo } = usePhotoEditor()
  const fonts = useTextFontSources(photo.workspaceId)
  // The keys must match the source values of the fonts, as each option looks up its group heading
  // by source.
  const groups = {
    brand: t('fonts.brand', 'Brand'),
    workspace: t('fonts.workspace', 'Workspace'),
    uploaded: t('fonts.uploaded', 'Uploaded'),
    all: t('fonts.all', 'All fonts'),
  }
  const known = fonts.some(({ name }) => name === family)
  // A text may use a family that is not in the list, for instance while fonts are still loading.
  // It is then added under all fonts, so that the box has an option for its current value. An
  // empty family adds nothing.
  const offered = known || !family ? fonts : [...fonts, { name: family, source: 'all' as const }]
  return (
    <Combobox
      label={t('text.font', 'Font')}
      hideLabel
      size="sm"
      disabled={isOff}
      value={family}
      options={offered.map(({ name, source }) => ({ value: name, label: name, group: groups[source] }))}
      onChange={(next) => next && onChange(next)}
    />
  )
}

/** How the words look: those that are marked, else all of them. */
export function TextFields({ layer, textData, isOff }: Props) {
  const { t } = useTranslation('photos')
  const { photo, run, writing, textSettings } = usePhotoEditor()
  const { data: swatches } = useBrandSwatches(photo.workspaceId)
  const now = useObservable(writing)
  // A range counts only if it lies in this layer and holds at least one letter. Otherwise the
  // value is undefined and edits go to the whole text.
  const marked = now?.id === layer.id && now.end > now.start ? now : undefined
  const base = baseStyleOf(textData)
  // For a mixed selection the fields show the style of its first letter.
  const style = marked ? styleAtCharacter(marked.start, textData.runs, base) : base
  // Each value falls back from the style to the text's own data, and colour ends at black. The
  // colour picker below gets the first seven characters, so a colour with alpha such as #11223380
  // is shown as #112233.
  const { fontSize = textData.fontSize, fontFamily = textData.fontFamily, color = '#000000' } = style
  const ids = new Set([layer.id])

  // Sends a change live or as a step of its own. It asks writing.get() at the time of the edit
  // rather than using the rendered value, so an edit made just as writing starts or ends takes the
  // right path.
  const show = (change: LayerChange, isLive: boolean) => {
    // While somebody writes, all of it is one step.
    if (isLive || writing.get()) photo.runLive(change, ids)
    else run(change)
  }
  // Changes character looks. Dragged or typed values such as size and colour pass isLive and are
  // settled on commit, while single presses such as bold leave it false.
  const look = (patch: Partial<TextStyle>, isLive = false) => {
    // Only a change to the whole text is also kept in the shared textSettings. Styling a few
    // marked letters leaves those settings as they were.
    if (!marked) textSettings.set({ ...textSettings.get(), ...patch, content: '' })
    show(styleText(photo.content.get(), layer.id, patch, marked), isLive)
  }
  // Changes settings that belong to the whole text, such as alignment or line height. The marked
  // range plays no part, even when letters are selected.
  const set = (patch: Partial<TextData>, isLive = false) => show(setText(photo.content.get(), layer.id, patch), isLive)
  // Builds an on/off button. isThere tells whether the font offers the style, but a style that is
  // already on can still be turned off: bold text moved to a family without bold keeps a working
  // button, and once off it is disabled.
  const toggle = (icon: typeof Bold, label: string, isOn: boolean, press: () => void, isThere = true) => (
    <IconButton
      size="sm"
      icon={icon}
      iconSize={16}
      label={label}
      aria-pressed={isOn}
      disabled={isOff || (!isOn && !isThere)}
      onClick={press}
    />
  )
  // Builds a field for a number of the whole text, live until commit. Limits and steps come in
  // through more, which is spread last and so overrides the props above it.
  const number = (key: 'letterSpacing' | 'lineHeight', label: string, value: number, more: object) => (
    <NumberField
      label={label}
      inset
      size="sm"
      disabled={isOff}
      value={value}
      onChange={(next) => next !== null && set({ [key]: next }, true)}
      onCommit={photo.settle}
      {...more}
    />
  )
  const { alignment = 'left', decoration = 'none', textPosition, lineHeight = 1.2, letterSpacing = 0 } = textData
  // Pressing the active position again clears it. Both positions share one value, so choosing
  // subscript replaces superscript without a separate step.
  const position = (name: string) => set({ textPosition: textPosition === name ? undefined : name })
  return (
    <>
      <div className={section}>
        <h2 className={sectionHeading}>{t('badge.text', 'Text')}</h2>
        <FontField family={fontFamily} isOff={isOff} onChange={(next) => look({ fontFamily: next })} />
        <div className="grid grid-cols-2 gap-2">
          <NumberField
            label={t('text.size', 'Size')}
            inset
            size="sm"
            min={1}
            max={4000}
            decimals={1}
            disabled={isOff}
            value={fontSize}
            onChange={(next) => next && look({ fontSize: next }, true)}
            onCommit={photo.settle}
          />
          <ColorPicker
            label={t('effect.color', 'Color')}
            hideLabel
            size="sm"
            withChannels
            swatches={swatches}
            disabled={isOff}
            value={color.slice(0, 7)}
            onChange={(next) => look({ color: next }, true)}
            onCommit={photo.settle}
          />
          {number('letterSpacing', t('text.spacing', 'Spacing'), letterSpacing, { decimals: 1, min: -200, max: 2000 })}
          {number('lineHeight', t('text.lineHeight', 'Line height'), lineHeight, {
            decimals: 2,
            step: 0.05,
            min: 0.3,
            max: 5,
          })}
        </div>
        <div className="flex flex-wrap items-center gap-1">
          {toggle(Bold, t('text.bold', 'Bold'), style.bold, () => look({ bold: !style.bold }), hasBold(fontFamily))}
          {toggle(
            Italic,
            t('text.italic', 'Italic'),
            style.italic,
            () => look({ italic: !style.italic }),
            hasItalic(fontFamily),
          )}
          {toggle(Superscript, t('text.superscript', 'Superscript'), textPosition === 'superscript', () =>
            position('superscript'),
          )}
          {toggle(Subscript, t('text.subscript', 'Subscript'), textPosition === 'subscript', () =>
            position('subscript'),
          )}
          <span className="flex-1" />
          <SegmentedRadioGroup
            size="sm"
            label={t('text.align', 'Alignment')}
            hideLabel
            isIconsOnly
            disabled={isOff}
            value={alignment}
            onChange={(next) => set({ alignment: next })}
            options={[
              { value: 'left', label: t('text.left', 'Left'), icon: AlignLeft },
              { value: 'center', label: t('text.center', 'Middle'), icon: AlignCenter },
              { value: 'right', label: t('text.right', 'Right'), icon: AlignRight },
            ]}
          />
        </div>
        <Select
          label={t('text.line', 'Line')}
          hideLabel
          inset
          size="sm"
          disabled={isOff}
          value={decoration}
          onChange={(next) => set({ decoration: next })}
          options={[
            { value: 'none', label: t('text.noLine', 'No line') },
            { value: 'underline', label: t('text.underline', 'Underline'), icon: Underline },
            { value: 'strikethrough', label: t('text.strikethrough', 'Strikethrough'), icon: Strikethrough },
            { value: 'overline', label: t('text.overline', 'Overline') },
          ]}
        />
        <Switch
          label={t('text.vertical', 'Run downwards')}
          disabled={isOff}
          value={textData.vertical === true}
          onChange={(vertical) => set({ vertical })}
        />
        <Switch
          label={t('text.grows', 'Box grows with the words')}
          disabled={isOff}
          value={textData.autoWidth === true}
          onChange={(autoWidth) => set({ autoWidth })}
        />
        <LetterFields {...{ layer, textData, isOff }} />
      </div>
      <WarpFields layer={layer} textData={textData} isOff={isOff} />
    </>
  )
}
