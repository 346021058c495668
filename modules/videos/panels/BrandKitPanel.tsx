/*
 * Shows what the brand offers and puts it into the film. `BrandKitPanel` fetches the kits and
 * shows one part at a time, all of it inside `FilmAdapter`, which supplies the adapter that
 * `useLook` reads. A click on a colour or font goes through that adapter to the chosen clip, and
 * its answer decides whether a hint appears instead. Without kits, `NoBrandKitsState` leads to the
 * place where they are made.
 */
import { SwatchBook } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { readColor } from '~/packages/core/brand/readColor'
import { fontStack } from '~/packages/core/documents/webFonts'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { normalizeBrandColors } from '~/shared/brand/brandKits'
import { useBrandKits } from '~/shared/brand/useBrandKits'
import { BrandPictures } from '~/shared/drawing/panels/BrandPictures'
import { useEditorAdapter } from '~/shared/drawing/panels/editorAdapter'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { Button } from '~/shared/ui/Button'
import { MarkedText } from '~/shared/ui/MarkedText'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { Tabs } from '~/shared/ui/Tabs'
import { Tooltip } from '~/shared/ui/Tooltip'
import { FilmAdapter } from './FilmAdapter'
import { SoundLibrary } from './SoundLibrary'

/**
 * Each value is both the value of a tab and the condition under which its content is rendered, so
 * a new part needs a tab and a line in `BrandKitPanel`.
 */
type Part = 'looks' | 'pictures' | 'films' | 'sounds'

/** Gives the chosen text or shape a look of the brand, or says that nothing is chosen. */
function useLook() {
  // The adapter comes from context, so this hook has to run below `FilmAdapter`.
  const { t } = useTranslation('videos')
  const adapter = useEditorAdapter()
  return (look: Record<string, string>) => {
    // The adapter answers true once it has changed the clip. For a film it answers false when
    // nothing is chosen or when the chosen clip is neither text nor shape, and the hint covers
    // both cases.
    if (adapter.applyStyleToSelected(look)) return
    showToast({ id: 'look', kind: 'info', title: t('brand.chooseFirst', 'Choose a text or a shape first') })
  }
}

/**
 * Colours come from the brand kits and fonts from the fonts of the workspace, two separate
 * queries. Each falls back to an empty list, so one can be shown while the other is still on its
 * way.
 */
function Looks() {
  const { t } = useTranslation('videos')
  const { workspaceId } = useFilmEditor()
  const { data: brand } = useBrandFonts(workspaceId)
  const kits = useBrandKits()
  const give = useLook()
  // The font buttons are written in their own typeface, so the families are loaded as soon as the
  // list is there and not only when one is chosen. The effect runs again when the brand data
  // changes; nothing waits for the loading to finish.
  useEffect(() => {
    for (const family of brand?.families ?? []) void ensureFontLoaded(family, brand?.files)
  }, [brand])
  // A swatch is painted with the stored value, but hands over what `readColor` makes of it, or the
  // stored value where that gives nothing. Each button passes a single property, so giving a
  // colour leaves the font of the clip alone, and the other way round.
  return (
    <>
      {(kits.data ?? []).map(({ id, name, colors }) => (
        <section key={id} className="pb-5">
          <h3 className="pb-2 text-sm font-medium">{name}</h3>
          <div className="flex flex-wrap gap-2">
            {normalizeBrandColors(colors).map((color, index) => (
              // oxlint-disable-next-line react/no-array-index-key -- two may be called alike
              <Tooltip key={`${color.name} ${index}`} text={color.name}>
                <button
                  type="button"
                  aria-label={color.name}
                  onClick={() => give({ color: readColor(color.value) ?? color.value })}
                  style={{ background: color.value }}
                  className="touch-target relative size-8 rounded-md ring-1 ring-foreground/15"
                />
              </Tooltip>
            ))}
          </div>
        </section>
      ))}
      <h3 className="pb-2 text-sm font-medium">{t('brand.fonts', 'Fonts')}</h3>
      <ul className="grid gap-1.5">
        {(brand?.families ?? []).map((family) => (
          <li key={family}>
            <button
              type="button"
              onClick={() => give({ fontFamily: fontStack([family]) })}
              style={{ fontFamily: fontStack([family]) }}
              className="flex h-10 w-full items-center truncate rounded-md border bg-card px-3 text-start text-lg hover:bg-hover"
            >
              {family}
            </button>
          </li>
        ))}
      </ul>
    </>
  )
}

function NoBrandKitsState() {
  const { t } = useTranslation('videos')
  // The workspace may not be there yet, which is why its name is read with `?.` below.
  const { currentWorkspace } = useCurrentWorkspace()
  const navigate = useNavigate()
  return (
    <div className="grid justify-items-center gap-3 px-6 py-10 text-center">
      <SwatchBook size={24} className="text-muted-foreground" aria-hidden />
      <h3 className="heading text-lg">{t('editor:brandKitPanel.noBrandKits', 'No brand kits found')}</h3>
      <p className="text-sm text-muted-foreground">
        <MarkedText
          text={t(
            'editor:brandKitPanel.emptyHint',
            'Create brand kits in Brand Hub for <b>{{name}}</b> to see them here.',
          )}
          values={{ name: currentWorkspace?.name }}
          marks={{ b: <strong className="font-medium text-foreground" /> }}
        />
      </p>
      <Button onClick={() => void navigate('/brand/hub')}>
        {t('editor:brandKitPanel.uploadBrandAssetsButton', 'Upload Brand Assets')}
      </Button>
    </div>
  )
}

/** Colours, typefaces, logos, pictures and films of the brand. */
export function BrandKitPanel() {
  const { t } = useTranslation('videos')
  // Kept above `QueryView`, so the chosen part doesn't depend on what the query shows at the
  // moment.
  const [part, setPart] = useState<Part>('looks')
  // `Looks` asks for the kits again through the same hook and doesn't receive them from here; this
  // query decides whether the tabs or the empty state appear.
  const query = useBrandKits()
  // The adapter wraps all parts, because the looks need it as much as the pictures do. Only the
  // chosen part is mounted, so state inside a part is lost when one changes tabs. Pictures and
  // films share one component and differ only in `kind`.
  return (
    <FilmAdapter>
      <QueryView query={query} size="panel" empty={<NoBrandKitsState />}>
        {() => (
          <>
            <div className="shrink-0 px-4 pb-3">
              <Tabs
                variant="segmented"
                label={t('panels.brand', 'Brand')}
                value={part}
                onChange={setPart}
                tabs={[
                  { value: 'looks', label: t('brand.looks', 'Looks') },
                  { value: 'pictures', label: t('brand.pictures', 'Images') },
                  { value: 'films', label: t('brand.films', 'Videos') },
                  { value: 'sounds', label: t('sounds.title', 'Sounds') },
                ]}
              />
            </div>
            <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
              {part === 'looks' && <Looks />}
              {part === 'pictures' && <BrandPictures />}
              {part === 'films' && <BrandPictures kind="videos" />}
              {part === 'sounds' && <SoundLibrary source="brand" />}
            </div>
          </>
        )}
      </QueryView>
    </FilmAdapter>
  )
}
