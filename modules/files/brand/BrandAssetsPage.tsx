import { useQuery } from '@tanstack/react-query'
import { Download, Pencil, SwatchBook, Type } from 'lucide-react'
import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useSearchParams } from 'react-router'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { text } from '~/packages/core/text'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { fontsOfSettings, logosOfSettings } from '~/shared/brand/brandKits'
import { kitLooksQuery, type KitLooks } from '~/shared/brand/kitLooks'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { IconLink } from '~/shared/ui/IconLink'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { Tabs } from '~/shared/ui/Tabs'
import { Tag } from '~/shared/ui/Tag'

type BrandAsset = { id: string; name: string; asset_class: string | null; file_url: string | null; data: Json | null }

const classesOfAssets = [
  { value: 'color_palette', label: text('dam:brandAssets.colors', 'Colours') },
  { value: 'logo', label: text('dam:brandAssets.logos', 'Logos') },
  { value: 'font', label: text('dam:brandAssets.fonts', 'Fonts') },
  { value: 'image', label: text('dam:brandAssets.images', 'Pictures') },
  { value: 'element', label: text('dam:brandAssets.elements', 'Elements') },
  { value: 'text', label: text('dam:brandAssets.texts', 'Texts') },
]

/** What belongs to the brand without being an asset: the colours of its kit, and the logos and typefaces of the settings. */
function assetsOfSettings(name: string, settings: Json, kit: KitLooks | undefined): BrandAsset[] {
  const colors = kit?.colors.map(({ value, label }) => ({ name: label, hex: value })) ?? []
  const { heading, body } = fontsOfSettings(settings)
  const fonts = new Set([heading, body].filter((font) => font !== undefined))
  const blank = { name, file_url: null, data: null }
  return [
    ...(colors.length > 0 ? [{ ...blank, id: 'colors', asset_class: 'color_palette', data: { colors } }] : []),
    ...logosOfSettings(settings).map((url) => ({ ...blank, id: url, asset_class: 'logo', file_url: url })),
    ...[...fonts].map((font) => ({ ...blank, id: font, asset_class: 'font', name: font })),
  ]
}

/** Colours, logos and typefaces are chosen there. */
const classesInSettings = new Set(['color_palette', 'logo', 'font'])

const coloursOf = ({ data }: BrandAsset): { name: string; hex: string }[] => {
  const { colors } = jsonObject(data)
  return (Array.isArray(colors) ? colors : []).flatMap((color) => {
    const { name, hex } = jsonObject(color)
    return typeof hex === 'string' && /^#[0-9a-f]{3,8}$/i.test(hex)
      ? [{ hex, name: typeof name === 'string' && name ? name : hex }]
      : []
  })
}

/** What belongs to the brand, by class: its colours first. */
export function BrandAssetsPage() {
  const { t } = useTranslation('dam')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const [params, setParams] = useSearchParams()
  const { currentWorkspace, isAdmin } = useCurrentWorkspace()
  const { data: kit } = useQuery(kitLooksQuery(workspaceId))
  const ofSettings = currentWorkspace ? assetsOfSettings(currentWorkspace.name, currentWorkspace.settings, kit) : []
  const shownClass = params.get('class') ?? 'color_palette'
  const query = useQuery({
    queryKey: ['brand-assets', workspaceId],
    queryFn: async ({ signal }): Promise<BrandAsset[]> => {
      const { data } = await backendClient
        .from('brand_hub_assets')
        .select('id, name, asset_class, file_url, data')
        .eq('workspace_id', workspaceId)
        .order('created_at', { ascending: false })
        .order('id')
        .limit(1000)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
  })
  const assetsOf = (wanted: string) => {
    const stored = query.data?.filter(({ asset_class }) => asset_class === wanted) ?? []
    return stored.length > 0 ? stored : ofSettings.filter(({ asset_class }) => asset_class === wanted)
  }
  const copy = (hex: string) =>
    void copyTextToClipboard(hex).then(
      () => showToast({ title: t('brandAssets.copied', '{{hex}} copied', { hex }) }),
      () => showToast({ kind: 'error', title: t('brandAssets.notCopied', 'The colour could not be copied') }),
    )
  const inSettings = isAdmin && classesInSettings.has(shownClass)
  const openSettings = () => void navigate('/settings/workspace')
  const settingsLabel = t('brandAssets.openSettings', 'Open the workspace settings')
  return (
    <Page
      title={t('brandAssets.title', 'Brand Assets')}
      ground="sheet"
      actions={
        <>
          <Tag>{t('brandAssets.badge', 'Brand')}</Tag>
          {inSettings && <IconButton icon={Pencil} label={settingsLabel} onClick={openSettings} />}
        </>
      }
    >
      <p className="mb-4 text-sm text-muted-foreground">
        {t('brandAssets.subtitle', 'Your brand library — logos, colors, fonts and more, now in Files.')}
      </p>
      <Tabs
        label={t('brandAssets.title', 'Brand Assets')}
        value={shownClass}
        onChange={(next) => setParams({ class: next }, { replace: true })}
        tabs={classesOfAssets
          .filter(({ value }) => value === shownClass || classesInSettings.has(value) || assetsOf(value).length > 0)
          .map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
      />
      <div className="pt-5">
        <QueryView
          query={{ ...query, data: query.data && assetsOf(shownClass) }}
          errorTitle={t('brandAssets.failed', 'The brand could not be loaded')}
          empty={
            <EmptyState
              icon={SwatchBook}
              title={t('brandAssets.none', 'Nothing of this kind yet')}
              actions={inSettings && <Button onClick={openSettings}>{settingsLabel}</Button>}
            />
          }
        >
          {(assets) =>
            shownClass === 'color_palette' ? (
              <div className="grid gap-8">
                {assets.map((asset) => (
                  <section key={asset.id}>
                    <h2 className="mb-3 text-sm font-semibold">{asset.name}</h2>
                    <ul className="grid grid-cols-[repeat(auto-fill,minmax(120px,1fr))] gap-4">
                      {coloursOf(asset).map(({ name, hex }) => (
                        <li key={`${name} ${hex}`}>
                          <button
                            type="button"
                            onClick={() => copy(hex)}
                            className="block w-full rounded-md text-start"
                          >
                            <span
                              style={{ background: hex }}
                              className="block aspect-4/3 rounded-md ring-1 ring-foreground/8 ring-inset"
                            />
                            <span className="mt-2 block truncate text-sm font-medium">{name}</span>
                            {name.toLowerCase() !== hex.toLowerCase() && (
                              <span className="tnum block text-xs text-muted-foreground uppercase">{hex}</span>
                            )}
                          </button>
                        </li>
                      ))}
                    </ul>
                  </section>
                ))}
              </div>
            ) : (
              <ul className="grid grid-cols-[repeat(auto-fill,minmax(160px,1fr))] gap-x-4 gap-y-5">
                {assets.map((asset) => (
                  <li key={asset.id}>
                    <span className="flex aspect-4/3 items-center justify-center overflow-hidden rounded-md bg-muted p-4">
                      <BrandPicture asset={asset} />
                    </span>
                    <span className="mt-2 flex items-center gap-1">
                      <span className="min-w-0 flex-1 truncate text-sm font-medium">{asset.name}</span>
                      {asset.file_url && (
                        <IconLink
                          icon={Download}
                          size="sm"
                          label={t('brandAssets.download', 'Download {{name}}', { name: asset.name })}
                          href={asset.file_url}
                          download={asset.name}
                        />
                      )}
                    </span>
                  </li>
                ))}
              </ul>
            )
          }
        </QueryView>
      </div>
    </Page>
  )
}

function BrandPicture({ asset }: { asset: BrandAsset }) {
  const font = asset.asset_class === 'font' ? asset.name : ''
  useEffect(() => {
    if (font) void ensureFontLoaded(font)
  }, [font])
  if (font) {
    return (
      <span className="text-3xl" style={{ fontFamily: `"${font.replace(/"/g, '')}"` }}>
        Aa
      </span>
    )
  }
  const { content } = jsonObject(asset.data)
  if (asset.asset_class === 'text' && typeof content === 'string')
    return <p className="line-clamp-4 text-sm">{content}</p>
  if (!asset.file_url) return <Type size={28} className="text-subtle-foreground" aria-hidden />
  return <img src={asset.file_url} alt="" loading="lazy" className="max-h-full max-w-full object-contain" />
}
