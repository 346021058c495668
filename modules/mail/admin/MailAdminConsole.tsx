/*
 * Guards the mail console and picks its page from the address. The order of the tests matters:
 * loading first, then workspace and admin rights, then whether the page exists, and only after
 * these is the page's code fetched and shown, with a skeleton while it arrives.
 */
import { Suspense } from 'react'
import { Navigate, useParams } from 'react-router'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { Skeleton } from '~/shared/ui/Skeleton'
import type { AdminPageId } from './adminPages'
import { mailAdminAddress } from './adminPages'

/**
 * The Record type makes the compiler ask for an entry for every AdminPageId, so a new page id
 * without a component does not build. The entry '' is the start page. The lazy components are made
 * once, outside the render, because a new one on each render would remount the page and lose its
 * state.
 */
const pages: Record<AdminPageId, ReturnType<typeof lazyWithRetry>> = {
  '': lazyWithRetry(() => import('./OverviewPage').then((file) => file.OverviewPage)),
  accounts: lazyWithRetry(() => import('./AccountsPage').then((file) => file.AccountsPage)),
  groups: lazyWithRetry(() => import('./GroupsPage').then((file) => file.GroupsPage)),
  aliases: lazyWithRetry(() => import('./AliasesPage').then((file) => file.AliasesPage)),
  domains: lazyWithRetry(() => import('./DomainsPage').then((file) => file.DomainsPage)),
  audit: lazyWithRetry(() => import('./AuditPage').then((file) => file.AuditPage)),
  members: lazyWithRetry(() => import('./MembersPage').then((file) => file.MembersPage)),
  cards: lazyWithRetry(() => import('./CardsPage').then((file) => file.CardsPage)),
  templates: lazyWithRetry(() => import('./TemplatesPage').then((file) => file.TemplatesPage)),
}

/**
 * Object.hasOwn looks at the object's own keys, so an address ending in "constructor" is not taken
 * for a page, as it would be with the in operator.
 */
const isPage = (name: string): name is AdminPageId => Object.hasOwn(pages, name)

/** Where administrators look after the company's mail. Everybody else is led to their own. */
export function MailAdminConsole() {
  const { t } = useTranslation('common')
  const { currentWorkspace, isAdmin, loading } = useCurrentWorkspace()
  // The rest of the path after the route's own part; a missing one counts as '', the start page.
  const { '*': name = '' } = useParams()
  if (loading) {
    return (
      <output className="flex flex-1 items-center justify-center text-sm text-muted-foreground">
        {t('i18n.loading', 'Loading...')}
      </output>
    )
  }
  // Has to come after the loading test, or administrators would be sent away before their
  // workspace is known. With replace, the back button does not lead into the same redirect again.
  if (!currentWorkspace || !isAdmin) return <Navigate to="/intelligence/mail" replace />
  if (!isPage(name)) return <Navigate to={mailAdminAddress} replace />
  const Current = pages[name]
  return (
    <Suspense fallback={<Skeleton />}>
      <Current />
    </Suspense>
  )
}
