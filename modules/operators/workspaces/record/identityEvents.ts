import { Eye, EyeOff, KeyRound, LogIn, Mail, ShieldOff, UserRound, type LucideIcon } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'

/** How events in people's access are shown. */
export const identityEvents: Record<string, { label: Text; icon: LucideIcon }> = {
  sign_in: { label: text('admin:events.signIn', 'Signed in'), icon: LogIn },
  second_factor_added: { label: text('admin:events.factorAdded', 'Second factor added'), icon: KeyRound },
  second_factor_removed: { label: text('admin:events.factorRemoved', 'Second factor removed'), icon: ShieldOff },
  invitation_sent: { label: text('admin:events.invited', 'Invitation sent'), icon: Mail },
  support_view_started: { label: text('admin:events.viewStarted', 'Support view began'), icon: Eye },
  support_view_ended: { label: text('admin:events.viewEnded', 'Support view ended'), icon: EyeOff },
}

export const otherEvent = UserRound
