import { useState } from 'react'
import { type BrandKit, defaultKitOf, fontRolesOf, normalizeBrandColors } from '~/shared/brand/brandKits'
import { useBrandKits } from '~/shared/brand/useBrandKits'
import { type SiteCompany, useCompany } from '~/shared/builder/useCompany'

/** Of another brand only its looks are known: what the company says of itself would be wrong there. */
function companyOfKit({ name, colors, fonts }: BrandKit): SiteCompany {
  const swatches = normalizeBrandColors(colors)
  const colorOf = (role: string) => swatches.find((one) => one.role === role)?.value
  const { heading_font, font_family } = fontRolesOf(fonts)
  return {
    name,
    logo: '',
    icon: '',
    website: '',
    email: '',
    phone: '',
    address: '',
    primaryColor: colorOf('primary') ?? swatches[0]?.value ?? '',
    secondaryColor: colorOf('secondary') ?? swatches[1]?.value ?? '',
    accentColor: colorOf('accent') ?? '',
    fontBody: font_family ?? '',
    fontHeading: heading_font ?? '',
    backgroundImage: '',
    patternImage: '',
    heroImage: '',
  }
}

/** Whose looks a new site takes: those of the company, until somebody chooses another brand, such as that of a client. */
export function useSiteBrand() {
  const own = useCompany()
  const { data: kits = [] } = useBrandKits()
  const usual = defaultKitOf(kits)?.id ?? ''
  const [chosen, choose] = useState<string>()
  const other = kits.find(({ id }) => id === chosen && id !== usual)
  return {
    kits,
    kit: other?.id ?? usual,
    choose,
    isOther: other !== undefined,
    company: other ? companyOfKit(other) : own,
  }
}
