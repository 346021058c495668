/*
 * Shows the person's face as a button, with name and job title where there is room, and opens a
 * menu of pages, theme, language or installation, and signing out. UserMenu reads the profile once
 * and hands it to useUserMenuEntries, which matches the pages it allows against the navigation and
 * builds the entries. Theme and language changes leave onNavigate alone; choosing a page or
 * finishing the sign-out calls it.
 */
import { ChevronsUpDown, Languages, LogOut, Monitor, MonitorDown, Moon, Sun, SunMoon } from 'lucide-react'
import { languageOfTag } from '~/packages/core/languages/formats'
import { languageName } from '~/packages/core/languages/languageName'
import { availableLanguages } from '~/packages/core/languages/loadLanguage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSignOut } from '~/packages/core/identity/useSignOut'
import { useTheme } from '~/packages/core/theme/useTheme'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { switchLanguage } from '~/shared/languages/switchLanguage'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { Avatar } from '~/shared/ui/Avatar'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useUserMenuProfile, type UserMenuProfile } from './useUserMenuProfile'

type Props = {
  /** Only the face, where there is no room for a row. */
  isCompact?: boolean
  /** After the person has gone to a page from here, or signed out. */
  onNavigate?: () => void
}

/** The person's own menu: who they are, the pages about them and their workspace, and the way out. */
export function UserMenu({ isCompact = false, onNavigate }: Props) {
  const { t } = useTranslation()
  const profile = useUserMenuProfile()
  const { displayName, email, jobTitle, avatarUrl } = profile
  // The profile is passed on rather than read again, so the button and the entries are built from
  // the same values.
  const entries = useUserMenuEntries(profile, onNavigate)
  const face = <Avatar name={displayName} url={avatarUrl} size={28} />
  // The compact button has no text, so its aria-label names the account by email. The wide one
  // shows the job title, and then repeats the email for screen readers only; without a job title
  // the email is the visible line and is not said twice.
  const trigger = isCompact ? (
    <button
      type="button"
      aria-label={t('nav:account', 'Account of {{name}}', { name: email })}
      className="mt-1 flex size-9 shrink-0 items-center justify-center rounded-md hover:bg-hover"
    >
      {face}
    </button>
  ) : (
    <button
      type="button"
      title={`${displayName}\n${email}`}
      className="flex w-full items-center gap-2.5 rounded-md p-2 text-start hover:bg-hover"
    >
      {face}
      <span className="min-w-0 flex-1">
        <span className="block truncate text-sm font-medium">{displayName}</span>
        <span
          dir="auto"
          className="block truncate text-xs [text-align:-webkit-match-parent] [text-align:match-parent] text-subtle-foreground"
        >
          {jobTitle || email}
        </span>
        {jobTitle && <span className="sr-only">{email}</span>}
      </span>
      <ChevronsUpDown size={14} className="shrink-0 text-subtle-foreground" aria-hidden />
    </button>
  )
  // The wide row opens its menu upwards, the compact face sideways.
  return <DropdownMenu trigger={trigger} entries={entries} side={isCompact ? 'end' : 'top'} align="end" />
}

/** Pages about oneself and the workspace, offered here as soon as there are such pages. */
const pagesFor = ({ canSeeActivityLog, canSeeWorkspaceSettings, isSuperAdmin }: UserMenuProfile) => [
  '/settings/profile',
  ...(canSeeActivityLog ? ['/settings/audit'] : []),
  ...(canSeeWorkspaceSettings ? ['/settings/workspace', '/settings/team'] : []),
  ...(isSuperAdmin ? ['/super-admin'] : []),
]

/**
 * Conditions that do not hold leave false in the list in place of an entry. The language choice
 * and the install page exclude each other, as both hang on isWithoutWorkspace. On signing out,
 * onNavigate waits for the promise to be fulfilled, so a failed sign-out does not call it.
 */
function useUserMenuEntries(profile: UserMenuProfile, onNavigate?: () => void): MenuEntry[] {
  const { t, i18n } = useTranslation()
  const signOut = useSignOut()
  const { theme, chooseTheme } = useTheme()
  const { entries } = useNavigationSections()
  const { isWithoutWorkspace } = useCurrentWorkspace()
  // A page needs both the profile's permission and an entry in the navigation, and keeps the order
  // of pagesFor. Someone who may see only the workspace settings gets at most /settings/profile,
  // /settings/workspace and /settings/team, in that order.
  const pages = pagesFor(profile).flatMap((href) => entries.filter((entry) => entry.href === href))
  return [
    ...pages.map(({ href, icon, label }) => ({
      href,
      icon,
      label: t(label.key, label.english),
      onSelect: onNavigate,
    })),
    'line',
    {
      label: t('nav:theme', 'Theme'),
      icon: SunMoon,
      entries: [
        { value: 'system' as const, icon: Monitor, label: t('nav:themeSystem', 'Same as device') },
        { value: 'light' as const, icon: Sun, label: t('nav:themeLight', 'Light') },
        { value: 'dark' as const, icon: Moon, label: t('nav:themeDark', 'Dark') },
      ].map(({ value, icon, label }) => ({
        icon,
        label,
        checked: theme === value,
        // No onNavigate here: the person stays on the same page.
        onSelect: () => chooseTheme(value),
      })),
    },
    // Others choose it in their profile.
    isWithoutWorkspace && {
      label: t('nav:language', 'Language'),
      icon: Languages,
      entries: ['en', ...availableLanguages()].map((code) => ({
        label: languageName(code),
        checked: languageOfTag(i18n.language) === code,
        // The promise is dropped on purpose, since the menu does not wait for the language. The
        // check mark above compares only the language part of the current tag with the code.
        onSelect: () => void switchLanguage(code),
      })),
    },
    !isWithoutWorkspace && {
      href: '/home/install',
      label: t('nav:install', 'Install Zorvex'),
      icon: MonitorDown,
      onSelect: onNavigate,
    },
    'line',
    { label: t('nav:signOut', 'Sign out'), icon: LogOut, onSelect: () => void signOut().then(onNavigate) },
  ]
}
