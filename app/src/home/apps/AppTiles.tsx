import { useQuery } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { buildSettings } from '~/packages/core/buildSettings'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useFeatures } from '~/shared/nav/featureContext'
import { isNavItemVisible } from '~/shared/nav/navItems'
import { useNavVisibility } from '~/shared/nav/useNavVisibility'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import { fetchHomeApps } from './fetchHomeApps'

const tileLook = 'flex size-11 items-center justify-center rounded-[24%] border bg-card shadow-xs'

function AppTileSkeleton() {
  return (
    <span aria-hidden className="flex animate-skeleton flex-col items-center gap-2.5">
      <span className="size-10 rounded-[24%] bg-muted" />
      <span className="h-2 w-12 rounded-full bg-muted" />
    </span>
  )
}

/** The apps of the workspace that this person may open. */
export function AppTiles() {
  const { t } = useTranslation('common')
  const { currentWorkspace } = useCurrentWorkspace()
  const visibility = useNavVisibility()
  const tiles = useFeatures().tiles.filter((tile) => isNavItemVisible(tile, visibility))
  const brand = currentWorkspace?.brand_slug ?? buildSettings.flavour
  const apps = useQuery({
    queryKey: ['home-apps', brand],
    queryFn: ({ signal }) => fetchHomeApps(brand, signal),
    enabled: currentWorkspace !== null,
    staleTime: 3_600_000,
  })
  const offered = apps.data && new Set(apps.data.map((app) => app.id))
  const shown = tiles.filter((tile) => !offered || !tile.appId || offered.has(tile.appId))
  if (tiles.length === 0) return null
  return (
    <nav
      aria-label={t('home.apps', 'Apps')}
      className="mt-7 grid grid-cols-4 gap-y-4 sm:grid-cols-6 md:mt-8 xl:grid-cols-12"
    >
      {apps.isPending
        ? tiles.map((tile) => <AppTileSkeleton key={tile.href} />)
        : shown.map(({ href, icon: Icon, label, tone }) => (
            <Link
              key={href}
              to={href}
              className="group flex flex-col items-center gap-1.5 text-xs text-muted-foreground hover:text-foreground"
            >
              <span
                className={classes(
                  tileLook,
                  'transition-colors duration-fast group-hover:border-input',
                  toneClasses[tone].text,
                )}
              >
                <Icon size={20} aria-hidden />
              </span>
              <span className="max-w-full truncate">{t(label.key, label.english)}</span>
            </Link>
          ))}
    </nav>
  )
}
