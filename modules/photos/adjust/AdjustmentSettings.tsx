/*
 * Chooses and draws the controls for one kind of adjustment. The stored config is laid over the
 * defaults of its kind, the controls read from the result, and they answer with only the keys that
 * they change; merging those is left to the caller. Sliders and color pickers report each movement
 * through `onChange` and its end through `onCommit`, while switches and selects do both at once.
 * Most of the sliders come from form descriptions, so their keys and bounds are not found here.
 */
import { colorRanges, hueRanges } from '~/modules/photos/compositor/adjustPixels'
import { lookupPresets } from '~/modules/photos/compositor/applyAdjustment'
import { type AdjustmentKind, defaultAdjustmentConfig, type MiddleColor } from '~/modules/photos/model/adjustments'
import { allColors, showRange } from '~/modules/photos/model/colorRanges'
import type { PhotoAdjustment, PhotoLayer } from '~/modules/photos/model/photoLayer'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'
import { Slider } from '~/shared/ui/Slider'
import { Switch } from '~/shared/ui/Switch'
import { CurvesEditor } from './CurvesEditor'
import { LevelsGraph } from './LevelsGraph'
import { balanceForms, mixerForms, settingForms, type SliderForm } from './settingForms'

/**
 * Each kind has its own keys, so values are unknown here and are converted where they are read.
 */
type Config = Record<string, unknown>
type Props = {
  kind: AdjustmentKind
  layer: PhotoLayer
  adjustment: PhotoAdjustment
  isOff: boolean
  /** Shown at once; `onCommit` then makes it a step. */
  onChange: (config: Config) => void
  onCommit: () => void
}

/**
 * Anything that is not a list counts as three zeros, so that the sliders for its places have
 * something to show.
 */
const listOf = (value: unknown): number[] => (Array.isArray(value) ? value.map(Number) : [0, 0, 0])

/**
 * One slider for each form. A form with `at` sets one place in a list of numbers, one without it
 * sets the whole value of its key.
 */
function Sliders({
  forms,
  kind,
  config,
  isOff,
  onChange,
  onCommit,
}: Omit<Props, 'layer' | 'adjustment'> & { forms: SliderForm[]; config: Config }) {
  const { t } = useTranslation('photos')
  // The defaults alone, without what is stored: each slider gets its starting value from here as
  // `initial`.
  const first: Config = { ...defaultAdjustmentConfig(kind) }
  return forms.map(({ key, at, label, ...bounds }) => {
    // Used for both the stored and the starting value, so that the two are read alike. A place
    // that the list lacks reads as 0.
    const read = (from: Config) => (at === undefined ? Number(from[key]) : (listOf(from[key])[at] ?? 0))
    // A list is sent back whole, since the caller replaces values by key. With [10, 0, -5], moving
    // place 1 to 20 answers [10, 20, -5]; the other two would be lost if only the number were
    // sent.
    const set = (value: number) =>
      onChange({
        [key]: at === undefined ? value : listOf(config[key]).map((one, place) => (place === at ? value : one)),
      })
    return (
      <Slider
        key={`${key} ${at}`}
        size="sm"
        label={t(label.key, label.english)}
        value={read(config)}
        initial={read(first)}
        disabled={isOff}
        onChange={set}
        onCommit={onCommit}
        {...bounds}
      />
    )
  })
}

const heading = 'pt-1 text-xs text-muted-foreground'

function useChoiceNames() {
  // The translations stand one by one, each with its own key, and the options below are built from
  // the lists of the compositor. Their order is therefore that of the lists.
  const { t } = useTranslation('photos')
  const looks: Record<(typeof lookupPresets)[number], string> = {
    none: t('look.none', 'None'),
    warm: t('look.warm', 'Warm'),
    cool: t('look.cool', 'Cool'),
    faded: t('look.faded', 'Faded'),
    'high-contrast': t('look.highContrast', 'High contrast'),
    monochrome: t('look.monochrome', 'Monochrome'),
  }
  // Typed by `colorRanges`, so a range that is added there does not compile until it has a name
  // here.
  const ranges: Record<(typeof colorRanges)[number], string> = {
    reds: t('range.reds', 'Reds'),
    yellows: t('range.yellows', 'Yellows'),
    greens: t('range.greens', 'Greens'),
    cyans: t('range.cyans', 'Cyans'),
    blues: t('range.blues', 'Blues'),
    magentas: t('range.magentas', 'Magentas'),
    whites: t('range.whites', 'Whites'),
    neutrals: t('range.neutrals', 'Grays'),
    blacks: t('range.blacks', 'Blacks'),
  }
  // Only the hues offer this choice; the ranges of selective color have to be picked one by one.
  const all = { value: allColors, label: t('range.all', 'All colors') }
  return {
    hues: [all, ...hueRanges.map((value) => ({ value, label: ranges[value] }))],
    looks: lookupPresets.map((value) => ({ value, label: looks[value] })),
    ranges: colorRanges.map((value) => ({ value, label: ranges[value] })),
  }
}

type MiddleProps = Pick<Props, 'isOff' | 'onChange' | 'onCommit'> & { config: Config; swatches?: Option[] }

/** What a gradient that came from elsewhere has between its ends. */
function MiddleColors({ config, swatches, isOff, onChange, onCommit }: MiddleProps) {
  const { t, i18n } = useTranslation('photos')
  // Most configs have no such key, and then nothing is drawn between the two ends.
  const { middle = [] } = config as { middle?: MiddleColor[] }
  // Offsets are shares of 1: 0.25 is written as 25% in English, and as the language has it
  // elsewhere.
  const percent = new Intl.NumberFormat(i18n.language, { style: 'percent' })
  // The offset serves as key because it stays the same while the color changes, so the picker is
  // not replaced during a drag. The whole list is sent back with one color exchanged.
  return middle.map(({ offset, color }, at) => (
    <ColorPicker
      key={offset}
      label={t('setting.middleColor', 'At {{share}}', { share: percent.format(offset) })}
      size="sm"
      withChannels
      swatches={swatches}
      disabled={isOff}
      value={color}
      onChange={(next) =>
        onChange({ middle: middle.map((one, place) => (place === at ? { ...one, color: next } : one)) })
      }
      onCommit={onCommit}
    />
  ))
}

/** All that can be set of one adjustment. */
export function AdjustmentSettings({ layer, adjustment, ...props }: Props) {
  const { t } = useTranslation('photos')
  const { kind, isOff, onChange, onCommit } = props
  const { photo } = usePhotoEditor()
  const { data: swatches } = useBrandSwatches(photo.workspaceId)
  // Defaults come first, so a key that was never stored still has a value and a stored one wins.
  const config: Config = { ...defaultAdjustmentConfig(kind), ...adjustment.config }
  // The remaining props carry the kind, the lock and both callbacks, which are the same for all
  // sliders of an adjustment.
  const sliders = (forms: SliderForm[]) => <Sliders forms={forms} config={config} {...props} />
  const color = (key: string, label: string) => (
    <ColorPicker
      label={label}
      size="sm"
      withChannels
      swatches={swatches}
      disabled={isOff}
      value={String(config[key])}
      onChange={(next) => onChange({ [key]: next })}
      onCommit={onCommit}
    />
  )
  // Anything but a stored true shows as off.
  const keepsLight = (key: string) => (
    <Switch
      label={t('setting.keepLight', 'Keep brightness')}
      disabled={isOff}
      value={config[key] === true}
      onChange={(next) => {
        // A switch has no movement that ends later, so the step is made right away. The change has
        // to come first, or there would be nothing yet to make a step of.
        onChange({ [key]: next })
        onCommit()
      }}
    />
  )
  // A select for one key. A stored value that is not among the options shows the first of them,
  // without writing it. `choose` is there for choices that touch more than their own key.
  const choice = (
    key: string,
    label: string,
    options: { value: string; label: string }[],
    choose = (next: string): Config => ({ [key]: next }),
  ) => (
    <Select
      label={label}
      hideLabel
      inset
      size="sm"
      disabled={isOff}
      options={options}
      value={options.find(({ value }) => value === config[key])?.value ?? options[0]?.value}
      onChange={(next) => {
        onChange(choose(next))
        onCommit()
      }}
    />
  )
  // Picking other colors does not just store their name: `showRange` works out the config from the
  // present one, the new range and the defaults.
  const range = (options: { value: string; label: string }[]) =>
    choice('color', t('setting.range', 'Colors to change'), options, (next) =>
      showRange(config, next, defaultAdjustmentConfig(kind)),
    )
  // Kinds without a form get an empty list and so no sliders.
  const forms = settingForms[kind] ?? []
  // Called before the switch although few kinds need it, because a hook may not depend on the
  // kind.
  const names = useChoiceNames()
  // Kinds with more than plain sliders have a case of their own; the rest fall to the default.
  switch (kind) {
    // Merged again instead of passing `config`, whose values have lost their types.
    case 'curves':
      return (
        <CurvesEditor
          layer={layer}
          config={{ ...defaultAdjustmentConfig('curves'), ...adjustment.config }}
          {...{ isOff, onChange, onCommit }}
        />
      )
    // The graph gets only the layer and no callbacks; the values are set with the sliders below
    // it.
    case 'levels':
      return (
        <>
          <LevelsGraph layer={layer} />
          {sliders(forms)}
        </>
      )
    // The same sliders three times, once for each range of tones. The key goes into
    // `balanceForms`, which makes each group write to its own values.
    case 'color-balance':
      return (
        <>
          {(
            [
              ['shadows', t('setting.shadows', 'Dark tones')],
              ['midtones', t('setting.midtones', 'Middle tones')],
              ['highlights', t('setting.highlights', 'Light tones')],
            ] as const
          ).map(([key, label]) => (
            <div key={key} className="grid gap-1">
              <h4 className={heading}>{label}</h4>
              {sliders(balanceForms(key))}
            </div>
          ))}
          {keepsLight('preserveLuminosity')}
        </>
      )
    // One group for each color that comes out, with the sliders that `mixerForms` gives for it.
    // The heading is picked from the object by the same key.
    case 'channel-mixer':
      return (['red', 'green', 'blue'] as const).map((key) => (
        <div key={key} className="grid gap-1">
          <h4 className={heading}>
            {
              {
                red: t('setting.toRed', 'Red is made of'),
                green: t('setting.toGreen', 'Green is made of'),
                blue: t('setting.toBlue', 'Blue is made of'),
              }[key]
            }
          </h4>
          {sliders(mixerForms(key))}
        </div>
      ))
    case 'photo-filter':
      return (
        <>
          {color('color', t('setting.filterColor', 'Filter color'))}
          {sliders(forms)}
          {keepsLight('luminosity')}
        </>
      )
    // The pickers follow the gradient from dark to light, with the middle colors between its ends.
    case 'gradient-map':
      return (
        <div className="grid grid-cols-2 gap-2">
          {color('startColor', t('setting.darkColor', 'For dark'))}
          <MiddleColors config={config} swatches={swatches} {...{ isOff, onChange, onCommit }} />
          {color('endColor', t('setting.lightColor', 'For light'))}
        </div>
      )
    case 'color-lookup':
      return choice('preset', t('setting.look', 'Look'), names.looks)
    case 'hue-saturation':
      return (
        <>
          {range(names.hues)}
          {sliders(forms)}
        </>
      )
    case 'selective-color':
      return (
        <>
          {range(names.ranges)}
          {sliders(forms)}
        </>
      )
    // Says so in words, as an empty space below the open row would look as if something had not
    // loaded.
    case 'invert':
      return <p className="text-sm text-muted-foreground">{t('adjust.noSettings', 'There is nothing to set here')}</p>
    default:
      return sliders(forms)
  }
}
