import { Award, ListChecks, type LucideIcon, UserRoundCheck } from 'lucide-react'

type Explanation = {
  icon: LucideIcon
  titleKey: string
  titleDefault: string
  descriptionKey: string
  descriptionDefault: string
}

const general: Explanation = {
  icon: UserRoundCheck,
  titleKey: 'requireStaff.default.title',
  titleDefault: "This area isn't set up yet",
  descriptionKey: 'requireStaff.default.description',
  descriptionDefault: 'Ask your workspace admin to add you as a team member to unlock this.',
}

/** What somebody without a file in HR would find there. */
const sections: Record<string, Explanation> = {
  certifications: {
    icon: Award,
    titleKey: 'requireStaff.certifications.title',
    titleDefault: "Your certificates aren't set up yet",
    descriptionKey: 'requireStaff.certifications.description',
    descriptionDefault: 'Ask your workspace admin to add you as a team member to keep them here.',
  },
  onboarding: {
    icon: ListChecks,
    titleKey: 'requireStaff.onboarding.title',
    titleDefault: "Your onboarding isn't set up yet",
    descriptionKey: 'requireStaff.onboarding.description',
    descriptionDefault: 'Ask your workspace admin to add you as a team member to begin it.',
  },
}

/** Why a page for the workspace's own people is closed to others; the part after "/member/" names its section. */
export const staffExplanation = (pathname: string): Explanation =>
  sections[/\/member\/([^/]*)/.exec(pathname)?.[1] ?? ''] ?? general
