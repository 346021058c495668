import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import type { ProgramCompilation } from '~/packages/core/marketing/programs/buildAdProgram'
import type { TargetingField } from '~/packages/core/marketing/programs/notTaken'
import type { ReviewIssue } from '~/packages/core/marketing/programs/programReadiness'
import type { AdAccount } from '~/modules/marketing/ads/adsData'
import type { Program, ProgramPlatform } from '~/modules/marketing/ads/programs/programsData'
import type { ProgramDraft } from './useProgramDraft'

/** What every step of the builder works with. */
export type StepProps = {
  program: Program
  draft: ProgramDraft
  platforms: ProgramPlatform[]
  /** The networks on which the program runs. */
  networks: AdPlatform[]
  accounts: AdAccount[]
  /** The program in the words of its networks, also while something is wrong with it. */
  compilation: ProgramCompilation
  /** Which networks take what is said of the audience. */
  takers: Record<TargetingField, string[]>
  issues: ReviewIssue[]
}
