import { Award, ListChecks, type LucideIcon, UserRoundCheck } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'

type Explanation = { icon: LucideIcon; title: Text; description: Text }

const general: Explanation = {
  icon: UserRoundCheck,
  title: text('common:requireStaff.default.title', "This area isn't set up yet"),
  description: text(
    'common:requireStaff.default.description',
    'Ask your workspace admin to add you as a team member to unlock this.',
  ),
}

/** What somebody without a file in HR would find there. */
const sections: Record<string, Explanation> = {
  certifications: {
    icon: Award,
    title: text('common:requireStaff.certifications.title', 'Your certificates aren’t set up yet'),
    description: text(
      'common:requireStaff.certifications.description',
      'Ask your workspace admin to add you as a team member to keep them here.',
    ),
  },
  onboarding: {
    icon: ListChecks,
    title: text('common:requireStaff.onboarding.title', 'Your onboarding isn’t set up yet'),
    description: text(
      'common:requireStaff.onboarding.description',
      'Ask your workspace admin to add you as a team member to begin it.',
    ),
  },
}

/** Where whoever runs HR, and is no employee, finds what a link to these pages names: such as leave that they are to approve. */
export const pagesOfHr: Record<string, string | undefined> = { '/ops/member/leave': '/hr/leave' }

/** Sites are inspected and accidents told by accounts: an owner needs no file in HR for that. */
export const isForEverybody = (pathname: string): boolean => /^\/ops\/member\/plotvex(\/|$)/.test(pathname)

/** Why a page for the workspace's own people is closed to others; the part after "/member/" names its section. */
export const staffExplanation = (pathname: string): Explanation =>
  sections[/\/member\/([^/]*)/.exec(pathname)?.[1] ?? ''] ?? general
