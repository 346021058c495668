/*
 * Shows one website under three tabs, with its menu and the way to the editor above them. The id
 * comes from the path and the tab from the query, so a link can lead straight to a tab. The loaded
 * site feeds the title, the actions and the open tab. An answer without a site shows that it is
 * gone, which differs from a failed request with its own error title.
 */
import { useQuery } from '@tanstack/react-query'
import { Globe, Pencil } from 'lucide-react'
import { Suspense } from 'react'
import { useNavigate, useParams, useSearchParams } from 'react-router'
import { useProjectMenu } from '~/modules/create/services/projects/useProjectMenu'
import { PublishPanel } from '~/modules/websites/publishing/PublishPanel'
import { nameOfSite, type Site, siteQuery } from '~/modules/websites/publishing/sitesData'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { SiteChat } from './SiteChat'
import { SectionErrorBoundary } from '~/shared/errors/SectionErrorBoundary'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Tabs } from '~/shared/ui/Tabs'

/**
 * Fetched when the tab is first rendered; the Suspense around the tabs shows a skeleton meanwhile.
 * The named export is picked out because the import itself resolves to the whole module.
 */
const ShopTab = lazyPart(() => import('~/modules/websites/shop/ShopTab').then((file) => file.ShopTab))
const DomainTab = lazyPart(() => import('~/modules/websites/domains/DomainTab').then((file) => file.DomainTab))

/**
 * A site without a design of its own is opened in the editor by its site id instead.
 */
const editorOf = ({ id, canvas_design_id }: Site) => `/create/website-editor?design=${canvas_design_id ?? id}`

/**
 * Publishing works on the project, not on the site, so a site without a project gets a hint to
 * open the editor in place of the panel. The chat can be set either way.
 */
function Overview({ site }: { site: Site }) {
  const { t } = useTranslation('sites')
  const { canvas_design_id: projectId, project } = site
  // A thumbnail that is null is passed on as undefined; where no picture comes of it, a globe
  // fills the same frame.
  const picture = resolveMediaSrc(project?.thumbnail_url ?? undefined)
  return (
    <div className="grid items-start gap-6 lg:grid-cols-[minmax(0,1fr)_400px]">
      <div className="flex aspect-4/3 items-center justify-center overflow-hidden rounded-lg border bg-muted">
        {picture ? (
          <img src={picture} alt="" className="size-full bg-white object-cover object-top" />
        ) : (
          <Globe size={32} aria-hidden className="text-subtle-foreground" />
        )}
      </div>
      <div className="grid gap-6">
        <Card title={t('site.online', 'Online')}>
          <div className="px-4 pb-4">
            {projectId ? (
              <PublishPanel project={{ id: projectId, name: nameOfSite(site) }} />
            ) : (
              <p className="text-sm text-muted-foreground">
                {t('site.earlier', 'Open this website in the editor once. Then it can be published.')}
              </p>
            )}
          </div>
        </Card>
        <SiteChat site={site} />
      </div>
    </div>
  )
}

/**
 * These values stand in the address as the tab parameter, so renaming one breaks links that use
 * it.
 */
type Tab = 'overview' | 'domain' | 'shop'

/** One website: whether it is online, where it stands and what it sells. */
export function SiteScreen() {
  const { t } = useTranslation('sites')
  const { id = '' } = useParams()
  const [params, setParams] = useSearchParams()
  const navigate = useNavigate()
  const query = useQuery(siteQuery(id))
  // Undefined until the site has loaded: the title is then a general one, and the menu and the
  // edit button are left out. The menu also needs a design, as it acts on the project.
  const site = query.data
  // The dialogs of this menu are rendered at the end of the page, outside the tabs, so switching
  // tabs does not remove them.
  const menu = useProjectMenu({ onLeave: () => void navigate('/customers/websites') })
  // No parameter means the overview, which is why choosing it clears the query. Switching replaces
  // the history entry, so going back leaves the screen instead of walking through the tabs. The
  // tab is also the key of the error boundary: one that failed does not keep the next from
  // showing.
  const tab = (params.get('tab') ?? 'overview') as Tab
  return (
    <Page
      title={site ? nameOfSite(site) : t('site.title', 'Website')}
      path={<BackToList href="/customers/websites" label={t('site.back', 'Go to the websites')} />}
      actions={
        site && (
          <>
            {site.canvas_design_id && (
              <MoreMenu entries={menu.menuOf({ id: site.canvas_design_id, name: nameOfSite(site), kind: 'website' })} />
            )}
            <Button icon={Pencil} onClick={() => void navigate(editorOf(site))}>
              {t('site.edit', 'Edit website')}
            </Button>
          </>
        )
      }
    >
      <Tabs
        label={t('site.title', 'Website')}
        value={tab}
        onChange={(next) => setParams(next === 'overview' ? {} : { tab: next }, { replace: true })}
        tabs={[
          { value: 'overview', label: t('site.overview', 'Overview') },
          { value: 'domain', label: t('site.domain', 'Domain') },
          { value: 'shop', label: t('site.shop', 'Shop') },
        ]}
      />
      <div className="pt-6">
        <QueryView query={query} errorTitle={t('site.notRead', 'The website could not be loaded')}>
          {(found) =>
            found ? (
              <SectionErrorBoundary key={tab}>
                <Suspense fallback={<Skeleton rows={6} />}>
                  {tab === 'overview' && <Overview site={found} />}
                  {tab === 'domain' && <DomainTab site={found} />}
                  {tab === 'shop' && <ShopTab site={found} />}
                </Suspense>
              </SectionErrorBoundary>
            ) : (
              <EmptyState icon={Globe} title={t('site.gone', 'This website no longer exists')} />
            )
          }
        </QueryView>
      </div>
      {menu.dialogs}
    </Page>
  )
}
