import { factsForBlanks, fieldsOfFacts, type BrandFacts } from '~/modules/auth/services/wizard/brandFacts'
import { checkProtectedWorkspaceName } from '~/packages/core/hosts/protectedNames'

/** What a person has said of their new workspace so far. */
export type WizardData = {
  /** The person's own name, where the account began with nothing but an address. */
  personName: string
  workspaceName: string
  /** Undefined while nobody has looked. */
  nameAvailable?: boolean
  country: string
  /** Says that they act for the well-known company whose name they chose. */
  brandOwnershipClaim: boolean
  brandDescription: string
  websiteUrl: string
  hasNoWebsite: boolean
  businessEmail: string
  businessPhone: string
  businessAddress: string
  industry: string
  primaryColor: string
  secondaryColor: string
  suggestedColors?: { primary: string; secondary: string }
  logoUrl: string
  brandingSkipped: boolean
  templateStyle: string
  bringOwnTemplates: boolean
}

export const emptyWizard: WizardData = {
  personName: '',
  workspaceName: '',
  country: '',
  brandOwnershipClaim: false,
  brandDescription: '',
  websiteUrl: '',
  hasNoWebsite: false,
  businessEmail: '',
  businessPhone: '',
  businessAddress: '',
  industry: '',
  primaryColor: '',
  secondaryColor: '',
  logoUrl: '',
  brandingSkipped: false,
  templateStyle: '',
  bringOwnTemplates: false,
}

export type NameProblem = 'missing' | 'platform' | 'brand' | 'taken'

/** Why the name cannot be taken as it stands. */
export function nameProblem(data: WizardData): NameProblem | undefined {
  if (!data.workspaceName.trim()) return 'missing'
  const { reason } = checkProtectedWorkspaceName(data.workspaceName)
  if (reason === 'platform') return 'platform'
  if (reason === 'brand' && !data.brandOwnershipClaim) return 'brand'
  return data.nameAvailable === false ? 'taken' : undefined
}

/** Whether the next step may open. */
export function isWizardStepComplete(step: number, data: WizardData): boolean {
  if (step === 0) return !nameProblem(data) && data.country !== ''
  if (step === 1) return data.brandingSkipped || data.primaryColor !== '' || data.logoUrl !== ''
  if (step === 2) return data.templateStyle !== '' || data.bringOwnTemplates
  return true
}

const fields = { ...fieldsOfFacts, description: 'brandDescription' } as const

/** Fills what is still blank; colours that were found replace those before. */
export function applyExtractedBrandFacts(data: WizardData, facts: BrandFacts): WizardData {
  const patch: Partial<WizardData> = factsForBlanks(data, facts, fields)
  if (patch.websiteUrl) patch.hasNoWebsite = false
  const { primaryColor: primary, secondaryColor: secondary } = facts
  if (primary) patch.primaryColor = primary
  if (secondary) patch.secondaryColor = secondary
  if (primary && secondary) patch.suggestedColors = { primary, secondary }
  return Object.keys(patch).length > 0 ? { ...data, ...patch } : data
}
