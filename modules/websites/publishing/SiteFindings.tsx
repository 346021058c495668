/*
 * Lists what is unfinished or unusable on the pages of a site before it goes online. The site
 * comes from the open editor or, without one, from the stored project; useFindings parses its
 * pages and gathers shop, form, link and sample findings into one sorted list. SiteFindings draws
 * the first of them as buttons that lead into the open editor, or as links where there is no
 * editor or the remedy lies elsewhere. An empty list draws nothing.
 */
import { colon } from '~/packages/core/languages/colon'
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { Link } from 'react-router'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import type { Website } from '~/modules/websites/content/website'
import { formAttribute, websiteFormsQuery } from '~/modules/websites/forms/websiteForms'
import { websiteOf } from '~/modules/websites/screen/storedWebsite'
import { productsAttribute, useShopOfProject } from '~/modules/websites/shop/useShownProducts'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { leftAddress } from '~/shared/builder/goToLeft'
import { samplesLeft } from '~/shared/builder/samplesLeft'
import { goneLinks, linksWithin } from './linksWithin'
import { useLeftWords } from '~/shared/builder/useLeftWords'
import { useConnection } from '~/shared/connections/useConnection'

/** A table may have made hundreds. */
const mostUnlinked = 3

/**
 * The key starts with the page id, so equal findings on two pages stay apart in the list. A
 * finding without at concerns the page as a whole, and one with isLast sinks to the end when
 * sorted.
 */
type Finding = {
  key: string
  page: { id: string; name: string }
  words: string
  at?: number
  isLast?: boolean
  /** Where it is mended, if not on the page itself. */
  to?: string
}

/** What a page still has of its blocks, and what it shows that visitors can't use. */
function useFindings(projectId: string, site: Website | undefined): Finding[] {
  const { t } = useTranslation('sites')
  const say = useLeftWords()
  const { data: forms } = useQuery(websiteFormsQuery(useWorkspaceId()))
  const { site: published, products } = useShopOfProject(projectId)
  const { state } = useConnection('stripe', 'workspace')
  // Only the first reason that applies is told, from the shop itself to its products to its
  // payments. Products that are not there yet have no length, so they don't pass for an empty
  // shop, and a connection that is still loading raises no complaint.
  const shop = !published?.storefront_id
    ? t('left.noShop', 'There are products here, but the shop is off')
    : products?.length === 0
      ? t('left.noProducts', 'There are products here, but the shop has none')
      : state !== 'loading' && state !== 'connected'
        ? t('left.noPayments', 'There are products here, but the shop can’t take payments')
        : undefined
  // Parsing every page is costly, so it is repeated only when site is another object; a site
  // changed in place would keep its old findings.
  const parsed = useMemo(
    () => (site?.pages ?? []).map((page) => ({ page, body: new DOMParser().parseFromString(page.html, 'text/html') })),
    [site],
  )
  const office = `/websites?design=${projectId}&tab=shop`
  // Slugs have no leading slash: "shop" becomes "/shop", and an empty slug becomes "/", the form
  // in which linksWithin gives its addresses.
  const addresses = new Set(parsed.map(({ page }) => `/${page.slug}`))
  const found = parsed.flatMap(({ page, body }): Finding[] => {
    // The position in this list is what onGo and leftAddress receive to find the place again, so
    // nothing may be filtered out or reordered before it is counted.
    const samples = samplesLeft(body).map((left, at) => ({
      key: `${page.id} ${at}`,
      page,
      at,
      words: say(left),
      isLast: left.kind === 'words',
    }))
    const ids = [...body.querySelectorAll(`[${formAttribute}]`)].map((place) => place.getAttribute(formAttribute))
    // As long as the forms are not loaded nothing is reported, and places without a form id are
    // passed over. One unknown id is enough, and a page gets one finding however many such forms
    // it has.
    const isClosed = forms && ids.some((id) => id && !forms.some((form) => form.id === id))
    const hasProducts = body.querySelector(`[${productsAttribute}]`) !== null
    return [
      ...(hasProducts && shop ? [{ key: `${page.id} shop`, page, words: shop, to: office }] : []),
      ...(isClosed ? [{ key: `${page.id} form`, page, words: t('left.form', 'The form here is not published') }] : []),
      // Its page was deleted, or stands first now.
      ...Array.from(goneLinks(body, addresses), ([address, words]) => ({
        key: `${page.id} ${address}`,
        page,
        words: say({ kind: 'link', words }),
      })),
      ...samples,
    ]
  })
  // A link from a page to itself doesn't count: if "/shop" is linked only from the shop page, it
  // is still reported as unlinked.
  const linked = new Set(
    parsed.flatMap(({ page, body }) =>
      linksWithin(body).flatMap(({ address }) => (address === `/${page.slug}` ? [] : address)),
    ),
  )
  // The first page is exempt. Of five unlinked pages the first three go into the list, and the
  // other two don't enter the "more" count either.
  const unlinked = parsed.flatMap(({ page }, at): Finding[] =>
    at > 0 && !linked.has(`/${page.slug}`)
      ? [{ key: `${page.id} link`, page, words: t('left.noLink', 'No other page leads here') }]
      : [],
  )
  // What visitors can't use comes before what they would rather not read.
  return [...found, ...unlinked.slice(0, mostUnlinked)].toSorted(
    (one, other) => Number(one.isLast ?? false) - Number(other.isLast ?? false),
  )
}

type Props = {
  projectId: string
  /** As it is open; otherwise as it was saved last. */
  site?: Website
  /** Leads to a place of the open site. */
  onGo?: (page: string, at?: number) => void
}

/**
 * With eleven findings eight are drawn, followed by "and 3 more". The cut comes after sorting, so
 * the isLast ones are the first to drop out.
 */
const most = 8
/**
 * Defined outside the component so that select keeps its identity; an inline function would run
 * again at each render and could hand useFindings a new site to parse.
 */
const siteIn = (project: Awaited<ReturnType<typeof fetchDesignProject>>) => (project ? websiteOf(project) : undefined)

/** What somebody may have forgotten, before visitors see it. Nothing of it keeps the site from going online. */
export function SiteFindings({ projectId, site, onGo }: Props) {
  const { t } = useTranslation('sites')
  // Asked only when no open site was passed in. With a staleTime of 0 a cached copy counts as
  // outdated at once, so content saved a moment ago is fetched again.
  const stored = useQuery({
    queryKey: ['websites', 'content', projectId],
    queryFn: () => fetchDesignProject(projectId),
    enabled: site === undefined,
    select: siteIn,
    staleTime: 0,
  })
  // Until the stored site has arrived there are no pages and so no findings, and the section stays
  // away.
  const found = useFindings(projectId, site ?? stored.data)
  if (found.length === 0) return null
  return (
    <section className="rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
      <h3 className="font-medium">{t('left.title', 'Before visitors see it')}</h3>
      <ul className="mt-1 grid gap-0.5">
        {found.slice(0, most).map(({ key, page, words, at, to }) => (
          <li key={key}>
            {onGo && !to ? (
              <button
                type="button"
                onClick={() => onGo(page.id, at)}
                className="text-start underline-offset-2 hover:underline"
              >
                {page.name}
                {colon()}
                {words}
              </button>
            ) : (
              <Link
                to={
                  to ?? `/create/website-editor?design=${projectId}${at === undefined ? '' : leftAddress(at, page.id)}`
                }
                className="touch-target relative underline-offset-2 hover:underline"
              >
                {page.name}
                {colon()}
                {words}
              </Link>
            )}
          </li>
        ))}
      </ul>
      {found.length > most && (
        <p>
          {t('builder:left.more', {
            count: found.length - most,
            defaultValue_one: 'and 1 more',
            defaultValue_other: 'and {{count}} more',
          })}
        </p>
      )}
    </section>
  )
}
