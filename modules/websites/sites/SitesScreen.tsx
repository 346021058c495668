/*
 * Lists the websites of the current workspace as cards and opens the dialog for a new one. Whether
 * that dialog is open is kept in the address, not in state, so a link can open it as well. The
 * right to contribute decides about both the button and the dialog.
 */
import { useQuery } from '@tanstack/react-query'
import { Globe, Plus } from 'lucide-react'
import { Link, useSearchParams } from 'react-router'
import { SiteBadge } from '~/modules/websites/publishing/SiteBadge'
import { addressOfSite, nameOfSite, type Site, sitesQuery, stateOf } from '~/modules/websites/publishing/sitesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { NewSiteDialog } from './NewSiteDialog'

/**
 * The whole card is one link, which is why it is built of spans: block elements would not belong
 * inside the inline parts. The badge takes its state from the site itself.
 */
function SiteCard({ site }: { site: Site }) {
  const { t } = useTranslation('sites')
  const { currentWorkspace } = useCurrentWorkspace()
  // A site with a subdomain shows its address without the scheme and the final slash; the pattern
  // has to match globally to remove both ends. Without one, a text says that there is no address
  // yet.
  const { subdomain, project } = site
  const picture = resolveMediaSrc(project?.thumbnail_url ?? undefined)
  return (
    <li>
      <Link
        to={`/customers/websites/${site.id}`}
        className="group block overflow-hidden rounded-lg border bg-card outline-offset-2 hover:border-input"
      >
        <span className="flex aspect-4/3 items-center justify-center border-b bg-muted">
          {picture ? (
            <img src={picture} alt="" loading="lazy" className="size-full bg-white object-cover object-top" />
          ) : (
            <Globe size={28} aria-hidden className="text-subtle-foreground" />
          )}
        </span>
        <span className="grid gap-1 p-4">
          <span className="flex items-center gap-2">
            <span className="min-w-0 flex-1 truncate text-sm font-semibold">{nameOfSite(site)}</span>
            <SiteBadge state={stateOf(site)} />
          </span>
          <span className="truncate text-xs text-muted-foreground">
            {subdomain
              ? addressOfSite(subdomain, currentWorkspace).replace(/^https?:\/\/|\/$/g, '')
              : t('list.noAddress', 'No address yet')}
          </span>
        </span>
      </Link>
    </li>
  )
}

/** The websites of the workspace, with what visitors see of them. */
export function SitesScreen() {
  const { t } = useTranslation('sites')
  const { currentWorkspace } = useCurrentWorkspace()
  const { canAccess } = useModuleAccess()
  const [params, setParams] = useSearchParams()
  // Sites whose project lies in the trash are left out when the cards are drawn; a site without
  // any project stays in the list.
  const sites = useQuery(sitesQuery(currentWorkspace?.id ?? ''))
  // The parameter has an empty value, so its presence is tested and not its content, which would
  // count as false. Opening adds a history entry, so going back closes the dialog. Closing
  // replaces the entry and clears the other parameters too, such as the template the dialog starts
  // with.
  const begin = () => setParams({ new: '' })
  // Checked for the dialog as well, since the address alone could otherwise open it for somebody
  // who may not create websites.
  const canEdit = canAccess('website', 'contribute')
  // Used twice, above the list and in the empty state. Without the right it is false, which React
  // renders as nothing.
  const add = canEdit && (
    <Button variant="primary" icon={Plus} onClick={begin}>
      {t('new.title', 'New Website')}
    </Button>
  )
  return (
    <Page title={t('list.title', 'Websites')} actions={add}>
      <QueryView
        query={sites}
        errorTitle={t('list.notRead', 'The websites could not be loaded')}
        empty={
          <EmptyState
            icon={Globe}
            title={t('list.empty', 'No websites yet')}
            text={t('list.emptyText', 'Put your company online, with an address and a shop of its own.')}
            actions={add}
          />
        }
      >
        {(all) => (
          <ul className="grid gap-5 pt-2 sm:grid-cols-2 lg:grid-cols-3 2xl:grid-cols-4">
            {all
              .filter(({ project }) => !project?.trashed_at)
              .map((site) => (
                <SiteCard key={site.id} site={site} />
              ))}
          </ul>
        )}
      </QueryView>
      {canEdit && params.has('new') && <NewSiteDialog onClose={() => setParams({}, { replace: true })} />}
    </Page>
  )
}
