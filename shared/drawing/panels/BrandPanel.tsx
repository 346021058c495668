/*
 * Shows the brand in tabs: colours, images, videos and texts, with only the chosen part mounted.
 * The colours are built here from kits, workspace settings and palettes, each drawn by KitColors,
 * while pictures and texts are left to BrandPictures and BrandTexts. What the editor can do
 * decides whether videos are offered, and isClosed takes away both kinds of media.
 */
import { useQuery } from '@tanstack/react-query'
import { SwatchBook } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useActiveBrandKit } from '~/shared/brand/activeBrandKit'
import { brandPalettesQuery } from '~/shared/brand/brandColors'
import { colorsOfSettings, normalizeBrandColors } from '~/shared/brand/brandKits'
import { useAddBrandColor, useBrandKits, useCreateBrandKit } from '~/shared/brand/useBrandKits'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Switch } from '~/shared/ui/Switch'
import { Tabs } from '~/shared/ui/Tabs'
import { Tooltip } from '~/shared/ui/Tooltip'
import { BrandPictures } from './BrandPictures'
import { BrandTexts } from './BrandTexts'
import { useEditorAdapter } from './editorAdapter'
import { KitColors } from './KitColors'
import { OfferedKits } from './LocalBrandKits'
import { type MediaKind, type OtherSource, useShownPart } from './mediaSearch'
import { NewColor } from './NewColor'

/**
 * The media kinds serve as tab values themselves, so the chosen part can be passed on to
 * BrandPictures as its kind.
 */
type Part = 'colors' | MediaKind | 'texts'

type Props = {
  /** Its pictures and films may not be used here. */
  isClosed?: boolean
  /**
   * Only handed through to the library, which offers these places when a search finds nothing.
   */
  others?: OtherSource[]
  /** What a colour does that is pressed now. */
  colorHint?: string
  /** What the editor has below the colours of the kits. */
  belowColors?: ReactNode
}

/** The brand at hand: its colours for what is chosen, its pictures and texts to be placed. */
export function BrandPanel({ isClosed, others, colorHint, belowColors }: Props) {
  const { t } = useTranslation('editor')
  // An editor without addVideo cannot place films, so it gets no tab for them.
  const takesFilms = useEditorAdapter().addVideo !== undefined
  // Starts with the colours. isClosed is checked for the tabs and again for the body, so a part
  // that is set to pictures or videos still shows no media where they are closed.
  const [part, setPart] = useShownPart<Part>('colors')
  // The literal type is needed: as a plain string the value would not fit Part.
  const pictures = { value: 'pictures' as const, label: t('brand.pictures', 'Images') }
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
            { value: 'colors', label: t('brand.colors', 'Colors') },
            ...(isClosed ? [] : takesFilms ? [pictures, videos] : [pictures]),
            { value: 'texts', label: t('brand.textsTab', 'Texts') },
          ]}
        />
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
        {part === 'colors' && colorHint && <p className="pb-3 text-xs text-muted-foreground">{colorHint}</p>}
        {part === 'colors' && <Kits />}
        {part === 'colors' && belowColors}
        {!isClosed && (part === 'pictures' || part === 'videos') && <BrandPictures kind={part} others={others} />}
        {part === 'texts' && <BrandTexts />}
      </div>
    </>
  )
}

/**
 * Nothing below is drawn until the kits are read, as QueryView calls its child with them. Offered
 * kits come first, then a section for each kit, and the palettes come last. Without any kit, the
 * colours of the workspace settings stand in, together with the button that creates one.
 */
function Kits() {
  const { t } = useTranslation('editor')
  const query = useBrandKits()
  // One id is held, so at most one kit is in use. With A in use, switching B on activates B, and
  // the switch of A reads off because its id no longer matches. Switching off needs no id.
  const { activeBrandKitId, brandKitEnabled, activateKit, deactivateKit } = useActiveBrandKit()
  const { currentWorkspace } = useCurrentWorkspace()
  const first = normalizeBrandColors(colorsOfSettings(currentWorkspace?.settings))
  // One mutation serves all kits, and the kit is named in each call. While a colour is being added
  // to one, the field of every kit shows as adding. NewColor passes its own onSuccess, so it
  // learns when its colour has been taken.
  const add = useAddBrandColor({ failureTitle: t('brand.addFailed', 'The color could not be added') })
  return (
    <QueryView query={query} size="panel">
      {(kits) => (
        <>
          <OfferedKits />
          {kits.map(({ id, name, colors }) => (
            <section key={id} className="pb-5">
              <div className="flex items-center gap-2 pb-2">
                <h3 className="min-w-0 flex-1 truncate text-sm font-medium">{name}</h3>
                <Tooltip text={t('brand.useKit', 'Offer these colors first, in every editor')}>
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
              <NewColor
                isAdding={add.isPending}
                onAdd={(color, hex, onSuccess) =>
                  add.mutate({ kitId: id, kitName: name, name: color, hex }, { onSuccess })
                }
              />
            </section>
          ))}
          {kits.length === 0 && (
            <>
              <KitColors colors={first} />
              <BrandKitsEmptyState />
            </>
          )}
          <Palettes />
        </>
      )}
    </QueryView>
  )
}

/**
 * Palettes have a query of their own, outside the QueryView of the kits. While it loads or if it
 * fails, the list is empty and nothing is shown, so the kits stay usable. Their colours carry a
 * label, which becomes the name that KitColors expects.
 */
function Palettes() {
  const { data: palettes = [] } = useQuery(brandPalettesQuery(useWorkspaceId()))
  return palettes.map(({ id, name, colors }) => (
    <section key={id} className="pb-5">
      <h3 className="truncate pb-2 text-sm font-medium">{name}</h3>
      <KitColors colors={colors.map(({ label, value }) => ({ name: label, value }))} />
    </section>
  ))
}

/** A workspace begins its first kit with the colours that its settings have. */
function BrandKitsEmptyState() {
  const { t } = useTranslation('editor')
  // Only a name is handed over, in the language of whoever presses the button. The button stays
  // busy until the kit is made.
  const create = useCreateBrandKit({ failureTitle: t('brand.kitNotCreated', 'The brand kit could not be created') })
  return (
    <EmptyState
      size="panel"
      icon={SwatchBook}
      title={t('common:canvas.brandKits.noBrandKitsYet', 'No brand kits yet')}
      text={t('brand.noKits', 'Colors that you add here are offered wherever somebody picks one')}
      actions={
        <Button size="sm" loading={create.isPending} onClick={() => create.mutate(t('brand.firstKit', 'Brand'))}>
          {t('common:canvas.brandKits.createBrandKit', 'Create brand kit')}
        </Button>
      }
    />
  )
}
