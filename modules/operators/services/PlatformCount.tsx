/*
 * Makes a badge component for each platform count, all fed by usePlatformCounts. They take no
 * props, so a navigation entry can refer to one directly, as the presets entry does with
 * PresetCount.
 */
import { CountBadge } from '~/shared/ui/CountBadge'
import { usePlatformCounts } from './usePlatformCounts'

function PlatformCount({ of }: { of: string }) {
  const count = usePlatformCounts()[of]
  // Zero and a count that is not there both show no badge.
  return count ? <CountBadge count={count} /> : null
}

/**
 * Each name has to match a key of the counts. As it is a plain string, a wrong one would show no
 * badge rather than fail to compile.
 */
export const WorkspaceCount = () => <PlatformCount of="workspaces" />
export const RequestCount = () => <PlatformCount of="requests" />
export const KeyCount = () => <PlatformCount of="keys" />
export const MailCount = () => <PlatformCount of="mails" />
export const DomainCount = () => <PlatformCount of="domains" />
export const PresetCount = () => <PlatformCount of="presets" />
export const FlowCount = () => <PlatformCount of="flows" />
export const AccountCount = () => <PlatformCount of="accounts" />
export const AnnouncementCount = () => <PlatformCount of="announcements" />
export const NumberCount = () => <PlatformCount of="numbers" />
