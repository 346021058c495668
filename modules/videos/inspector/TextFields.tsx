import { useEffect, useRef } from 'react'
import { changeClip } from '~/modules/videos/model/clipCommands'
import type { VideoClip } from '~/modules/videos/model/film'
import { seenPlace } from '~/modules/videos/rendering/wordLines'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { documentFonts, fontStack } from '~/packages/core/documents/webFonts'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { hasItalic, weightIn } from '~/shared/fonts/fontWeights'
import { WeightField } from '~/shared/fonts/WeightField'
import { useObservable } from '~/shared/editor/observable'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { Slider } from '~/shared/ui/Slider'
import { Switch } from '~/shared/ui/Switch'
import { Textarea } from '~/shared/ui/Textarea'
import { Held } from './Held'
import { heading, section } from './sections'

const label = text('videos:step.text', 'Text')

/** The first family of a list, as people know it. */
const familyOf = (fontFamily = '') => (fontFamily.split(',')[0] ?? '').replace(/["']/g, '').trim()

export function TextFields({ clip }: { clip: VideoClip }) {
  const { t } = useTranslation('videos')
  const { content, workspaceId, writing, runLive, run, settle } = useFilmEditor()
  const { data: swatches } = useBrandSwatches(workspaceId)
  const { data: brand } = useBrandFonts(workspaceId)
  const family = familyOf(clip.fontFamily)
  const families = [...new Set([family, ...(brand?.families ?? []), ...documentFonts])]
  const change = (changes: Partial<VideoClip>) => changeClip(content.get(), clip.id, changes, label)
  const { fontWeight: weight = '600' } = clip
  const isItalic = clip.fontStyle === 'italic'
  const hasBackground = (clip.backgroundColor ?? 'transparent') !== 'transparent'
  useEffect(() => void ensureFontLoaded(family, brand?.files), [family, brand])
  const words = useRef<HTMLTextAreaElement>(null)
  const begun = useObservable(writing)
  useEffect(() => {
    const field = words.current
    if (begun?.id !== clip.id || !field) return
    writing.set(undefined)
    field.focus()
    field.setSelectionRange(begun.isSample ? 0 : field.value.length, field.value.length)
  }, [begun, clip.id, writing])
  return (
    <div className={section}>
      <h2 className={heading}>{t('text.title', 'Text')}</h2>
      <Held clip={clip} property="content" isInset>
        <Textarea
          ref={words}
          label={t('text.words', 'Words')}
          hideLabel
          rows={2}
          maxLength={500}
          value={clip.text ?? ''}
          onChange={(next) => runLive(change({ text: next }))}
          onBlur={settle}
        />
      </Held>
      <Held clip={clip} property="font" isInset>
        <Select
          label={t('text.font', 'Font')}
          hideLabel
          value={family}
          options={families.filter(Boolean).map((name) => ({ value: name, label: name }))}
          onChange={(name) => run(change({ fontFamily: fontStack([name]), fontWeight: weightIn(name, weight) }))}
        />
        <div className="grid grid-cols-2 gap-2">
          <NumberField
            label={t('text.size', 'Size')}
            inset
            size="sm"
            min={4}
            max={1000}
            decimals={0}
            value={clip.fontSize ?? 48}
            onChange={(fontSize) => fontSize && runLive(change({ fontSize }))}
            onCommit={settle}
          />
          <WeightField family={family} value={weight} onChange={(fontWeight) => run(change({ fontWeight }))} />
        </div>
        <SegmentedRadioGroup
          label={t('text.align', 'Alignment')}
          hideLabel
          size="sm"
          value={clip.textAlign ?? 'center'}
          onChange={(textAlign) => run(change({ textAlign }))}
          options={[
            { value: 'left', label: t('text.left', 'Left') },
            { value: 'center', label: t('text.center', 'Middle') },
            { value: 'right', label: t('text.right', 'Right') },
          ]}
        />
        <Switch
          label={t('text.italic', 'Italic')}
          disabled={!isItalic && !hasItalic(family)}
          value={isItalic}
          onChange={(isWanted) => run(change({ fontStyle: isWanted ? 'italic' : 'normal' }))}
        />
      </Held>
      <Held clip={clip} property="transform" isInset>
        <Slider
          size="sm"
          label={t('text.width', 'Width')}
          unit="%"
          min={5}
          value={Math.round(seenPlace(clip, content.get().resolution).width)}
          onChange={(width) => {
            const place = seenPlace(clip, content.get().resolution)
            const x = place.x + (place.width - width) / 2
            runLive(change({ wordWrap: true, transform: { ...place, x, width } }))
          }}
          onCommit={settle}
        />
      </Held>
      <Held clip={clip} property="color" isInset>
        <ColorPicker
          label={t('text.color', 'Color')}
          swatches={swatches}
          value={clip.color ?? '#ffffff'}
          onChange={(color) => runLive(change({ color }))}
          onCommit={settle}
        />
        <Switch
          label={t('text.background', 'Background')}
          value={hasBackground}
          onChange={(isWanted) => run(change({ backgroundColor: isWanted ? '#000000' : 'transparent' }))}
        />
        {hasBackground && (
          <ColorPicker
            label={t('text.background', 'Background')}
            hideLabel
            withOpacity
            swatches={swatches}
            value={clip.backgroundColor ?? '#000000'}
            onChange={(backgroundColor) => runLive(change({ backgroundColor }))}
            onCommit={settle}
          />
        )}
      </Held>
    </div>
  )
}
