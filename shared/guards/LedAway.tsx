import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { sections } from '~/shared/nav/sections'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { showToast } from '~/shared/ui/showToast'
import { useHubLink } from './useHubLink'

type Props = {
  to: string
  /** For the console: which guard refused, and what it knew. */
  warning?: [message: string, facts: object]
}

/** In place of a page that the person may not see: leads elsewhere, and says why and whom to ask. */
export function LedAway({ to, warning }: Props) {
  const { t, i18n } = useTranslation('nav')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { isOmnarAdmin } = useOmnarContext()
  const { page, sections: open } = useNavigationSections()
  const { isAppEnabled, isAdminOrOwner } = useModuleAccess()
  const hub = useHubLink('app_not_enabled', page?.appId)
  const leave = useEffectEvent(async () => {
    if (warning) console.warn(...warning)
    void navigate(to, { replace: true })
    // Where all of a section is closed, "Overview" would say little.
    const section = page && 'section' in page ? sections.find(({ id }) => id === page.section) : undefined
    const { label } = (section && !open.some(({ id }) => id === section.id) ? section : page) ?? {}
    const name = label ? t(label.key, label.english) : t('thisPage', 'This page')
    const isForAdmins = page?.minRole === 'admin' || page?.minRole === 'owner'
    const isForOperators = page?.minRole === 'operator'
    // Nobody in the workspace can open it then.
    const isSwitchedOff = page?.appId !== undefined && !isAppEnabled(page.appId)
    const why = isSwitchedOff
      ? t('closedApp', 'It is switched off in this workspace.')
      : isForAdmins
        ? t('closedForAdmins', 'Only administrators of this workspace can open it.')
        : isForOperators
          ? isOmnarAdmin
            ? t('closedByRole', 'Your role on the platform does not include it.')
            : t('closedForOperators', 'Only the people who run the platform can open it.')
          : t('closedWhy', 'An administrator of this workspace can give you access.')
    const administrators =
      isForOperators || isSwitchedOff
        ? []
        : await import('~/packages/core/people/administratorNames')
            .then((file) => file.administratorNames(queryClient, workspaceId))
            .catch(() => [])
    const names = new Intl.ListFormat(i18n.language, { type: 'disjunction' }).format(administrators)
    showToast({
      kind: 'info',
      duration: 10_000,
      title: t('closed', 'You do not have access to {{page}}', { page: name }),
      text: names ? `${why} ${t('closedAsk', 'Ask {{names}}.', { names })}` : why,
      action: !isSwitchedOff
        ? undefined
        : hub
          ? { label: t('openHub', 'Open the hub'), onClick: () => location.assign(hub) }
          : isAdminOrOwner
            ? {
                label: t('common:apps.switchItOn', 'Switch on'),
                onClick: () => void navigate('/settings/navigation?section=apps'),
              }
            : undefined,
    })
  })
  useEffect(() => void leave(), [])
  return null
}
