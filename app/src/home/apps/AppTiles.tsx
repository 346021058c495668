import features from 'virtual:features/tiles'
import { useQuery } from '@tanstack/react-query'
import { Hand, LayoutGrid, type LucideIcon } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { buildSettings } from '~/packages/core/buildSettings'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import type { HomeApp } from '~/shared/apps/fetchHomeApps'
import { homeAppsQuery } from '~/shared/apps/homeAppsQuery'
import { useMissingApps } from '~/shared/apps/useMissingApps'
import { useAppWords } from '~/shared/apps/useAppWords'
import { offersOf, useFeatures } from '~/shared/nav/featureContext'
import { QuietPart } from '~/shared/nav/FeatureParts'
import { isNavItemVisible } from '~/shared/nav/navItems'
import { useNavVisibility } from '~/shared/nav/useNavVisibility'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { toneClasses } from '~/shared/ui/tones'
import { AppTileSkeleton } from './AppTileSkeleton'

const MissingAppDialog = lazyPart(() => import('~/shared/apps/MissingAppDialog').then((file) => file.MissingAppDialog))

const { tiles } = offersOf(features)

const tileLook = 'group flex min-w-0 flex-col items-center gap-1.5 text-xs text-muted-foreground hover:text-foreground'

function TileFace({ icon: Icon, label, look }: { icon: LucideIcon; label: string; look: string }) {
  return (
    <>
      <span
        className={classes(
          'flex size-11 items-center justify-center rounded-[24%] border bg-card shadow-xs transition-colors duration-fast group-hover:border-input',
          look,
        )}
      >
        <Icon size={20} aria-hidden />
      </span>
      <span className="line-clamp-2 max-w-full text-center text-balance">{label}</span>
    </>
  )
}

/** The apps of the workspace that this person may open: the large ones as tiles, and all of them behind the last one. */
export function AppTiles() {
  const { t } = useTranslation('common')
  const { currentWorkspace } = useCurrentWorkspace()
  const offers = useFeatures()
  const { navigation } = offers
  const [wanted, setWanted] = useState<HomeApp>()
  const visibility = useNavVisibility()
  const wordsOf = useAppWords()
  const brand = currentWorkspace?.brand_slug ?? buildSettings.flavour
  const apps = useQuery({ ...homeAppsQuery(brand), enabled: currentWorkspace !== null })
  const missing = useMissingApps({ ...offers, tiles })
  const own = tiles.filter((tile) => isNavItemVisible(tile, visibility))
  if (own.length === 0) return null

  // Without the catalogue nobody loses the way to an app.
  const isOffered = (appId?: string) => !appId || !apps.data || apps.data.some((app) => app.id === appId)
  const shown = own.filter((tile) => isOffered(tile.appId))
  const catalogue = (apps.data ?? []).map((app) => ({ ...app, ...wordsOf(app) }))
  const all = catalogue.flatMap(({ id, name, description }) => {
    const isOfApp = (one: { appId?: string }) => one.appId === id
    const entry = own.find(isOfApp) ?? navigation.find((one) => isOfApp(one) && isNavItemVisible(one, visibility))
    return entry ? [{ label: name, text: description ?? undefined, icon: entry.icon, href: entry.href }] : []
  })
  return (
    <nav
      aria-label={t('home.apps', 'Apps')}
      className="mt-7 grid grid-cols-4 gap-y-4 sm:grid-cols-6 md:mt-8 xl:grid-cols-12"
    >
      {apps.isPending
        ? own.map((tile) => <AppTileSkeleton key={tile.href} />)
        : shown.map(({ href, icon, label, tone }) => (
            <Link key={href} to={href} className={tileLook}>
              <TileFace icon={icon} label={t(label.key, label.english)} look={toneClasses[tone].text} />
            </Link>
          ))}
      {all.length + missing.length > 0 && (
        <DropdownMenu
          trigger={
            <button type="button" className={tileLook}>
              <TileFace icon={LayoutGrid} label={t('home.allApps', 'All apps')} look="text-muted-foreground" />
            </button>
          }
          entries={[
            ...all,
            ...(missing.length > 0 ? (['line', { heading: t('apps.off', 'Not switched on') }] as const) : []),
            ...missing.map((app) => ({
              label: app.name,
              text: app.description ?? undefined,
              icon: Hand,
              onSelect: () => setWanted(app),
            })),
          ]}
        />
      )}
      {wanted && (
        <QuietPart>
          <MissingAppDialog app={wanted} onClose={() => setWanted(undefined)} />
        </QuietPart>
      )}
    </nav>
  )
}
