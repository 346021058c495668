import { Plus, Trash2 } from 'lucide-react'
import { useEffect, useState } from 'react'
import { EmojiChoice } from '~/modules/chat/services/EmojiChoice'
import type { CaptionData } from '~/modules/create/shortVideos/captions/captionData'
import { overrideWord } from '~/modules/create/shortVideos/captions/captionEdits'
import {
  captionLooks,
  inBrandFont,
  usualFont,
  type CaptionEffect,
  type CaptionStyle,
  type Emphasis,
} from '~/modules/create/shortVideos/captions/captionLooks'
import { documentFonts } from '~/packages/core/documents/webFonts'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { weightIn } from '~/shared/fonts/fontWeights'
import { WeightField } from '~/shared/fonts/WeightField'
import { Button } from '~/shared/ui/Button'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { IconButton } from '~/shared/ui/IconButton'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { CaptionCategoryPills, type PillCategory } from './CaptionCategoryPills'
import { CaptionStylePickerTabs, type StyleTab } from './CaptionStylePickerTabs'
import { LookTile } from './LookTile'
import type { CaptionEditing } from './useCaptionHistory'
import { useOwnLooks } from './useOwnLooks'

type Props = { editing: CaptionEditing; chosen: number | undefined }
type StyleProps = { style: CaptionStyle; onChange: (change: Partial<CaptionStyle>, joins?: string) => void }

/** How the captions look, and how the spoken word stands out. */
export function LooksPanel({ editing, chosen }: Props) {
  const [tab, setTab] = useState<StyleTab>('templates')
  const { data, change } = editing
  const { style } = data
  const onChange = (next: Partial<CaptionStyle>, joins?: string) =>
    change((before) => ({ ...before, style: { ...before.style, ...next } }), joins)
  return (
    <div className="grid gap-4">
      <CaptionStylePickerTabs activeTab={tab} onTabChange={setTab} />
      {tab === 'templates' && (
        <Templates style={style} onChoose={(next) => change((before) => ({ ...before, style: next }))} />
      )}
      {tab === 'color' && <Colors {...{ style, onChange }} />}
      {tab === 'font' && <Fonts {...{ style, onChange }} />}
      {tab === 'emojis' && <Emojis {...{ data, chosen, change }} />}
      {tab === 'emphasize' && <Emphasizing {...{ style, onChange }} />}
    </div>
  )
}

function Templates({ style, onChoose }: { style: CaptionStyle; onChoose: (style: CaptionStyle) => void }) {
  const { t } = useTranslation('glinto')
  const [category, setCategory] = useState<PillCategory>('all')
  const own = useOwnLooks()
  const { data: brand } = useBrandFonts(useWorkspaceId())
  const shown = captionLooks.filter(({ categories }) => category === 'all' || categories.includes(category))
  const isOwnShown = category === 'all' || category === 'custom'
  const number = own.looks.length + 1
  return (
    <>
      <CaptionCategoryPills activeCategory={category} onCategoryChange={setCategory} />
      <ul className="grid grid-cols-2 gap-3">
        {shown.map(({ name, style: look }) => (
          <LookTile
            key={look.look}
            name={t(name.key, name.english)}
            style={look}
            isChosen={look.look === style.look}
            onChoose={() => onChoose(inBrandFont(look, brand?.roles.body))}
          />
        ))}
        {isOwnShown &&
          own.looks.map(({ id, name, style: look }) => (
            <LookTile
              key={id}
              name={name}
              style={look}
              isChosen={id === style.look}
              onChoose={() => onChoose({ ...look, look: id })}
            >
              <span className="absolute end-1 top-1 text-white">
                <IconButton
                  size="xs"
                  icon={Trash2}
                  label={t('captions.removeLook', 'Delete {{name}}', { name })}
                  onClick={() => own.remove(id)}
                />
              </span>
            </LookTile>
          ))}
      </ul>
      {category === 'custom' && own.looks.length === 0 && (
        <p className="text-sm text-muted-foreground">
          {t('captions.noOwnLooks', 'Change colors, font or emphasis, then keep the look for all your posts.')}
        </p>
      )}
      {isOwnShown && (
        <Button
          icon={Plus}
          loading={own.isSaving}
          onClick={() => own.add({ name: t('captions.ownLook', 'My look {{number}}', { number }), style })}
        >
          {t('captions.keepLook', 'Keep this look')}
        </Button>
      )}
    </>
  )
}

function Colors({ style, onChange }: StyleProps) {
  const { t } = useTranslation('glinto')
  const { data: swatches } = useBrandSwatches(useWorkspaceId())
  const none = t('captions.noColor', 'None')
  const { gradient } = style
  return (
    <div className="grid gap-4">
      <ColorPicker
        label={t('captions.wordColor', 'Words')}
        value={style.color}
        swatches={swatches}
        onChange={(color) => onChange({ color }, 'color')}
      />
      <ColorPicker
        label={t('captions.accentColor', 'Spoken word')}
        value={style.accent}
        swatches={swatches}
        onChange={(accent) => onChange({ accent }, 'accent')}
      />
      <ColorPicker
        label={t('captions.outlineColor', 'Outline')}
        value={style.outline ?? ''}
        none={none}
        swatches={swatches}
        onChange={(outline) => onChange({ outline: outline || undefined }, 'outline')}
      />
      <ColorPicker
        label={t('captions.boxColor', 'Behind the line')}
        value={style.box ?? ''}
        none={none}
        swatches={swatches}
        onChange={(box) => onChange({ box: box || undefined }, 'box')}
      />
      <Switch
        label={t('captions.gradient', 'Color gradient')}
        value={gradient !== undefined}
        onChange={(isOn) =>
          onChange({ gradient: isOn ? { angle: 180, from: style.color, to: style.accent } : undefined })
        }
      />
      {gradient && (
        <div className="grid grid-cols-2 gap-3">
          <ColorPicker
            label={t('captions.gradientFrom', 'From')}
            value={gradient.from}
            swatches={swatches}
            onChange={(from) => onChange({ gradient: { ...gradient, from } }, 'from')}
          />
          <ColorPicker
            label={t('captions.gradientTo', 'To')}
            value={gradient.to}
            swatches={swatches}
            onChange={(to) => onChange({ gradient: { ...gradient, to } }, 'to')}
          />
        </div>
      )}
    </div>
  )
}

function Fonts({ style, onChange }: StyleProps) {
  const { t } = useTranslation('glinto')
  const { data: brand } = useBrandFonts(useWorkspaceId())
  const { fontFamily: family = usualFont, fontWeight: weight = '700' } = style
  const families = [...new Set([family, ...(brand?.families ?? []), ...documentFonts])]
  useEffect(() => void ensureFontLoaded(family, brand?.files, [Number(weight)]), [family, brand, weight])
  return (
    <div className="grid gap-4">
      <Select
        label={t('captions.font', 'Font')}
        value={family}
        options={families.map((name) => ({ value: name, label: name }))}
        onChange={(fontFamily) => onChange({ fontFamily, fontWeight: weightIn(fontFamily, weight) })}
      />
      <WeightField hasLabel family={family} value={weight} onChange={(fontWeight) => onChange({ fontWeight })} />
      <Select
        label={t('captions.letters', 'Letters')}
        value={style.textTransform ?? 'none'}
        options={[
          { value: 'none', label: t('captions.asWritten', 'As written') },
          { value: 'uppercase', label: t('captions.uppercase', 'CAPITALS') },
          { value: 'lowercase', label: t('captions.lowercase', 'small letters') },
        ]}
        onChange={(textTransform) => onChange({ textTransform })}
      />
    </div>
  )
}

function Emojis({ data, chosen, change }: { data: CaptionData; chosen?: number; change: CaptionEditing['change'] }) {
  const { t } = useTranslation('glinto')
  const word = chosen === undefined ? undefined : data.words[chosen]
  if (!word || chosen === undefined)
    return (
      <p className="text-sm text-muted-foreground">
        {t('captions.chooseForEmoji', 'Choose a word below the video. Its emoji shows above the line.')}
      </p>
    )
  const emoji = data.wordOverrides.find(({ wordIndex }) => wordIndex === chosen)?.emoji
  const put = (sign?: string) => change((before) => overrideWord(before, chosen, { emoji: sign }))
  return (
    <div className="grid gap-3">
      <div className="flex items-center justify-between gap-2 text-sm">
        <span className="min-w-0 truncate">
          {emoji} {word.text}
        </span>
        {emoji && (
          <Button size="sm" onClick={() => put()}>
            {t('captions.removeEmoji', 'Remove emoji')}
          </Button>
        )}
      </div>
      <EmojiChoice onChoose={put} />
    </div>
  )
}

function Emphasizing({ style, onChange }: StyleProps) {
  const { t } = useTranslation('glinto')
  const ways: { value: Emphasis; label: string }[] = [
    { value: 'none', label: t('captions.emphasis.none', 'Not at all') },
    { value: 'color', label: t('captions.emphasis.color', 'By its color') },
    { value: 'box', label: t('captions.emphasis.box', 'By a field behind it') },
    { value: 'size', label: t('captions.emphasis.size', 'It grows') },
    { value: 'underline', label: t('captions.emphasis.underline', 'Underlined') },
    { value: 'tilt', label: t('captions.emphasis.tilt', 'Tilted') },
  ]
  const effects: { value: CaptionEffect; label: string }[] = [
    { value: 'none', label: t('captions.effect.none', 'None') },
    { value: 'fire', label: t('captions.effect.fire', 'Fire') },
    { value: 'lightning', label: t('captions.effect.lightning', 'Lightning') },
    { value: 'galaxy', label: t('captions.effect.galaxy', 'Galaxy') },
  ]
  return (
    <div className="grid gap-5">
      <RadioGroup
        label={t('captions.spokenWord', 'How the spoken word stands out')}
        options={ways}
        value={style.emphasis}
        onChange={(emphasis) => onChange({ emphasis })}
      />
      <RadioGroup
        label={t('captions.effects', 'What plays around it')}
        options={effects}
        value={style.effect}
        onChange={(effect) => onChange({ effect })}
      />
      <Switch
        label={t('captions.phrases', 'Small and large')}
        help={t('captions.phrasesHelp', 'A few words at a time, with the important ones large')}
        value={style.hasPhrases ?? false}
        onChange={(hasPhrases) => onChange({ hasPhrases })}
      />
    </div>
  )
}
