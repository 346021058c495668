import type { ReactNode } from 'react'
import { NavLink, useLocation } from 'react-router'
import { buildSettings } from '~/packages/core/buildSettings'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { ProductLogo } from '~/shared/ui/ProductLogo'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { campaignPath, isPreviewPath, type CampaignPage } from './campaign'
import { CampaignThemeStyle } from './CampaignThemeStyle'

type Props = { title: string; text?: string; hasNavigation?: boolean; children: ReactNode }

/** What stands around the pages of the campaign: one column, with its three pages above. */
export function CampaignFrame({ title, text, hasNavigation = true, children }: Props) {
  usePageTitle(title)
  return (
    <div className="tessaly-migration-theme min-h-dvh bg-background">
      <CampaignThemeStyle />
      <div className="tessaly-accent-bar" />
      <header className="mx-auto flex max-w-4xl flex-wrap items-center justify-between gap-x-6 gap-y-2 px-4 py-4 sm:px-6">
        <ProductLogo size={24} />
        {hasNavigation && <CampaignNavigation />}
      </header>
      <main className="mx-auto max-w-4xl px-4 py-8 sm:px-6 sm:py-12">
        <h1 className="heading text-3xl text-balance">{title}</h1>
        {text && <p className="mt-3 max-w-read text-base text-muted-foreground">{text}</p>}
        <div className="mt-8">{children}</div>
      </main>
    </div>
  )
}

function CampaignNavigation() {
  const { t } = useTranslation('studio')
  const isPreview = isPreviewPath(useLocation().pathname)
  const pages: [page: CampaignPage, label: string][] = [
    ['workspace', t('tessalyMigrationPreview.nav.workspace', 'Workspace')],
    ['support', t('tessalyMigrationPreview.nav.support', 'Help')],
    ...(buildSettings.tessaly.supportEmail
      ? [['early-access', t('tessalyMigrationPreview.nav.earlyAccess', 'Early access')] as [CampaignPage, string]]
      : []),
  ]
  return (
    <nav className="flex gap-1 text-sm">
      {pages.map(([page, label]) => (
        <NavLink
          key={page}
          to={campaignPath(page, isPreview)}
          className={({ isActive }) =>
            classes(
              'touch-target relative rounded-md px-2.5 py-1.5 font-medium hover:bg-hover',
              isActive ? 'bg-muted text-foreground' : 'text-muted-foreground',
            )
          }
        >
          {label}
        </NavLink>
      ))}
    </nav>
  )
}
