import type { ReactNode } from 'react'
import { useLocation } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { buildSettings } from '~/packages/core/buildSettings'
import type { PlatformAnnouncement } from './announcements'
import { useAnnouncements } from './useAnnouncements'

const SiteDownScreen = promptPart(() => import('./SiteDownScreen').then((file) => file.SiteDownScreen))

type Props = {
  /** Shows this in place of what the platform announces. */
  override?: PlatformAnnouncement
  /** Keeps the sign-in and the operators' console open. */
  bypassForSuperAdmins?: boolean
  currentUserEmail?: string
  /** Of the people who work on the platform. */
  bypassEmailDomains?: string[]
  children: ReactNode
}

/** During an outage, one clear notice in place of an application that would fail everywhere. */
export function SiteDownGate({
  override,
  bypassForSuperAdmins = true,
  currentUserEmail = '',
  bypassEmailDomains = buildSettings.staffEmailDomains,
  children,
}: Props) {
  const { pathname } = useLocation()
  const { announcements } = useAnnouncements({ displayModes: ['site_down'] })
  const notice = override ?? announcements[0]
  const isOpenPage = bypassForSuperAdmins && /^\/(auth|super-admin)(\/|$)/.test(pathname)
  const isStaff = bypassEmailDomains.includes(currentUserEmail.split('@')[1]?.toLowerCase() ?? '')
  return notice && !isOpenPage && !isStaff ? <SiteDownScreen notice={notice} /> : children
}
