/** What was found out for a program, as a proposal. Each part may be missing. */
export type GeneratedAdProgram = {
  productName?: string
  creativeBundle?: {
    headlines?: string[]
    descriptions?: string[]
    primaryTexts?: string[]
    hooks?: string[]
    mediaConceptSuggestions?: string[]
    ctaOptions?: string[]
  }
  brandSummary?: {
    companyDescription?: string
    idealCustomerProfile?: string
    industryVertical?: string
    keyBenefits?: string[]
    differentiators?: string[]
    brandTone?: string
  }
  budgetAllocation?: { platform?: string; dailyAmount?: number }[]
  landingPages?: string[]
  compliance?: { restrictedClaims?: string[]; disclaimers?: string[]; industryFlags?: string[]; notes?: string }
  campaignStructure?: { campaigns?: string[]; namingConvention?: string }
}

/** A proposal with all its parts. */
export function wholeProgram({
  creativeBundle,
  brandSummary,
  budgetAllocation = [],
  landingPages = [],
  compliance,
  campaignStructure,
}: GeneratedAdProgram) {
  return {
    creativeBundle: {
      headlines: creativeBundle?.headlines ?? [],
      descriptions: creativeBundle?.descriptions ?? [],
      primaryTexts: creativeBundle?.primaryTexts ?? [],
      hooks: creativeBundle?.hooks ?? [],
      mediaConceptSuggestions: creativeBundle?.mediaConceptSuggestions ?? [],
      ctaOptions: creativeBundle?.ctaOptions ?? ['Learn More'],
    },
    brandSummary: {
      companyDescription: brandSummary?.companyDescription ?? '',
      idealCustomerProfile: brandSummary?.idealCustomerProfile ?? '',
      industryVertical: brandSummary?.industryVertical ?? '',
      keyBenefits: brandSummary?.keyBenefits ?? [],
      differentiators: brandSummary?.differentiators ?? [],
      brandTone: brandSummary?.brandTone ?? 'professional',
    },
    budgetAllocation,
    landingPages,
    compliance: {
      restrictedClaims: compliance?.restrictedClaims ?? [],
      disclaimers: compliance?.disclaimers ?? [],
      industryFlags: compliance?.industryFlags ?? [],
      notes: compliance?.notes ?? '',
    },
    campaignStructure: {
      campaigns: campaignStructure?.campaigns ?? [],
      namingConvention: campaignStructure?.namingConvention ?? '',
    },
  }
}
