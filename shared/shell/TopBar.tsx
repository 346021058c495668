/*
 * Lays out the header: the logo as a link home from the md width up, the workspace menu, and at
 * the far end search, quick create and whatever features place around them. It keeps no state, and
 * the search button only asks for the command palette to open.
 */
import { Search } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { Afterwards } from '~/shared/ui/Afterwards'
import { AppLogoMark } from '~/shared/ui/AppLogoMark'
import { IconButton } from '~/shared/ui/IconButton'
import { shortcutText } from '~/shared/ui/shortcut'
import { openCommandPalette } from './openCommandPalette'
import { QuickCreateButton } from './QuickCreateButton'
import { WorkspaceMenu } from './WorkspaceMenu'

export function TopBar() {
  // Both places for feature parts get the workspace as their recordId, since no single record is
  // in view here.
  const workspaceId = useWorkspaceId()
  return (
    <header className="on-ink flex h-topbar shrink-0 items-center pe-2">
      <Afterwards>
        <Link to="/home" className="hidden w-rail shrink-0 justify-center md:flex">
          <AppLogoMark />
        </Link>
        <WorkspaceMenu />
        <div className="ms-auto flex shrink-0 items-center gap-1 ps-2">
          <FeatureParts place="top bar start" recordId={workspaceId} isQuiet />
          <GlobalSearchButton />
          <FeatureParts place="top bar" recordId={workspaceId} isQuiet />
          <span className="ms-1 flex">
            <QuickCreateButton />
          </span>
        </div>
      </Afterwards>
    </header>
  )
}

/**
 * The accessible name adds the keys to the visible label. The click handler is wrapped so that the
 * mouse event does not reach openCommandPalette as an argument.
 */
function GlobalSearchButton() {
  const { t } = useTranslation('common')
  return (
    <IconButton
      icon={Search}
      iconSize={18}
      label={t('i18n.search', 'Search')}
      aria-label={t('i18n.searchK', 'Search ({{keys}})', { keys: shortcutText('⌘K') })}
      shortcut="⌘K"
      data-tour="global-search"
      onClick={() => openCommandPalette()}
    />
  )
}
