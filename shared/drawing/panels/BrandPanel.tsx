import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useEditorAdapter } from './editorAdapter'
import { readColor } from '~/packages/core/brand/readColor'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useActiveBrandKit } from '~/shared/brand/activeBrandKit'
import { colorsOfSettings, normalizeBrandColors } from '~/shared/brand/brandKits'
import { useAddBrandColor, useBrandKits } from '~/shared/brand/useBrandKits'
import { Button } from '~/shared/ui/Button'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { Switch } from '~/shared/ui/Switch'
import { Tabs } from '~/shared/ui/Tabs'
import { TextField } from '~/shared/ui/TextField'
import { Tooltip } from '~/shared/ui/Tooltip'
import { keepFocus } from '~/shared/writing/keepFocus'
import { BrandPictures } from './BrandPictures'
import { BrandTexts } from './BrandTexts'
import { type MediaKind, type OtherSource, useShownPart } from './mediaSearch'

type Part = 'colors' | MediaKind | 'texts'

type Props = {
  /** Its pictures and films may not be used here. */
  isClosed?: boolean
  others?: OtherSource[]
}

/** The brand at hand: its colours for what is chosen, its pictures and texts to be placed. */
export function BrandPanel({ isClosed, others }: Props) {
  const { t } = useTranslation('editor')
  const takesFilms = useEditorAdapter().addVideo !== undefined
  const [part, setPart] = useShownPart<Part>('colors')
  const pictures = { value: 'pictures' as const, label: t('brand.pictures', 'Pictures') }
  const videos = { value: 'videos' as const, label: t('brand.videos', 'Videos') }
  return (
    <>
      <div className="shrink-0 px-4 pb-3">
        <Tabs
          variant="segmented"
          label={t('panels.brand', 'Brand')}
          value={part}
          onChange={setPart}
          tabs={[
            { value: 'colors', label: t('brand.colors', 'Colours') },
            ...(isClosed ? [] : takesFilms ? [pictures, videos] : [pictures]),
            { value: 'texts', label: t('brand.textsTab', 'Texts') },
          ]}
        />
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
        {part === 'colors' && <Kits />}
        {!isClosed && (part === 'pictures' || part === 'videos') && <BrandPictures kind={part} others={others} />}
        {part === 'texts' && <BrandTexts />}
      </div>
    </>
  )
}

function Kits() {
  const { t } = useTranslation('editor')
  const query = useBrandKits()
  const { activeBrandKitId, brandKitEnabled, activateKit, deactivateKit } = useActiveBrandKit()
  const { currentWorkspace } = useCurrentWorkspace()
  const first = normalizeBrandColors(colorsOfSettings(currentWorkspace?.settings))
  return (
    <QueryView query={query} size="panel">
      {(kits) => (
        <>
          {kits.map(({ id, name, colors }) => (
            <section key={id} className="pb-5">
              <div className="flex items-center gap-2 pb-2">
                <h3 className="min-w-0 flex-1 truncate text-sm font-medium">{name}</h3>
                <Tooltip text={t('brand.useKit', 'Offer these colours first, in every editor')}>
                  <span className="inline-flex">
                    <Switch
                      hideLabel
                      label={t('brand.useKitNamed', 'Use {{name}} in every editor', { name })}
                      value={brandKitEnabled && activeBrandKitId === id}
                      onChange={(isOn) => (isOn ? activateKit(id) : deactivateKit())}
                    />
                  </span>
                </Tooltip>
              </div>
              <KitColors colors={normalizeBrandColors(colors)} />
              <NewColor kitId={id} kitName={name} />
            </section>
          ))}
          {kits.length === 0 && (
            <section className="pb-5">
              <p className="pb-3 text-sm text-muted-foreground">
                {t('brand.noKits', 'Colours that you add here are offered wherever somebody picks one')}
              </p>
              <KitColors colors={first} />
              <NewColor kitName={t('brand.firstKit', 'Brand')} />
            </section>
          )}
        </>
      )}
    </QueryView>
  )
}

function KitColors({ colors }: { colors: { name: string; value: string }[] }) {
  const { t } = useTranslation('editor')
  const adapter = useEditorAdapter()
  const paint = (color: string) => {
    if (adapter.applyStyleToSelected({ color })) return
    showToast({
      id: 'paint',
      kind: 'info',
      title: t('brand.nothingChosen', 'Select what should have this colour first'),
    })
  }
  return (
    <div className="flex flex-wrap gap-2">
      {colors.map(({ name, value }, index) => {
        const color = readColor(value)
        return (
          color && (
            // oxlint-disable-next-line react/no-array-index-key -- two may be called alike
            <Tooltip key={`${name} ${index}`} text={name}>
              <button
                type="button"
                aria-label={name}
                onClick={() => paint(color)}
                style={{ background: color }}
                className="touch-target relative size-8 rounded-md ring-1 ring-foreground/15"
                {...keepFocus}
              />
            </Tooltip>
          )
        )
      })}
    </div>
  )
}

type NewColorProps = { kitId?: string; kitName: string }

function NewColor({ kitId, kitName }: NewColorProps) {
  const { t } = useTranslation('editor')
  const [color, setColor] = useState<{ name: string; hex: string }>()
  const add = useAddBrandColor({ failureTitle: t('brand.addFailed', 'The colour could not be added') })
  if (!color) {
    return (
      <div className="pt-2">
        <Button size="sm" variant="ghost" icon={Plus} onClick={() => setColor({ name: '', hex: '#31558c' })}>
          {t('brand.addColor', 'Add colour')}
        </Button>
      </div>
    )
  }
  return (
    <form
      className="grid gap-2 pt-3"
      onSubmit={(event) => {
        event.preventDefault()
        const name = color.name.trim() || color.hex.toUpperCase()
        add.mutate({ kitId, kitName, name, hex: color.hex }, { onSuccess: () => setColor(undefined) })
      }}
    >
      <TextField
        size="sm"
        autoFocus
        label={t('brand.colorName', 'Name')}
        maxLength={60}
        value={color.name}
        onChange={(name) => setColor({ ...color, name })}
      />
      <ColorPicker
        size="sm"
        label={t('brand.color', 'Colour')}
        value={color.hex}
        onChange={(hex) => setColor({ ...color, hex })}
      />
      <div className="flex justify-end gap-2">
        <Button size="sm" variant="ghost" onClick={() => setColor(undefined)}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button size="sm" variant="primary" type="submit" loading={add.isPending}>
          {t('brand.addColor', 'Add colour')}
        </Button>
      </div>
    </form>
  )
}
