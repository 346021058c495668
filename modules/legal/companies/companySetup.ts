import type { BusinessDocumentResult } from '~/modules/legal/services/businessDocument'
import { isCompanyName } from '~/packages/core/people/companyName'
import { translations } from '~/packages/core/translations'
import type { JsonObject } from '~/packages/db/jsonObject'

export type SetupClass = { id: string; key: string; class_name: string; class_type: string; authorized_shares: number }
export type SetupPerson = {
  id: string
  holdingId: string
  name: string
  stakeholder_type: string
  email: string
  /** Of a colleague. */
  userId: string | null
  nationality: string | null
  addressText: string | null
  isOfficer: boolean
  isShareholder: boolean
  shareClassKey: string
  shares: number | null
}
/** The shares of a company, as they are set up together with it. */
export type Setup = {
  classes: SetupClass[]
  people: SetupPerson[]
  includePool: boolean
  poolSize: number | null
  poolId: string
}

export const stakeholderTypes = ['founder', 'employee', 'investor', 'advisor', 'company', 'trust'] as const

export const newClass = (class_name: string, authorized_shares = 0, class_type = 'common'): SetupClass => {
  const id = crypto.randomUUID()
  return { id, key: id, class_name, class_type, authorized_shares }
}

export const newPersonOf = (shareClassKey: string): SetupPerson => ({
  id: crypto.randomUUID(),
  holdingId: crypto.randomUUID(),
  name: '',
  stakeholder_type: 'founder',
  email: '',
  userId: null,
  nationality: null,
  addressText: null,
  isOfficer: false,
  isShareholder: true,
  shareClassKey,
  shares: null,
})

export const emptySetup = (): Setup => ({
  classes: [],
  people: [],
  includePool: false,
  poolSize: null,
  poolId: crypto.randomUUID(),
})

const same = (one: string | undefined, other: string | undefined) => one?.toLowerCase() === other?.toLowerCase()

/** The classes, holders and officers that a document names. Whoever is both stands there once. */
export function setupFrom({ shareCapital, shareholders, officers, entity }: BusinessDocumentResult): Setup {
  const named = (shareCapital.classes ?? []).filter(({ name }) => name)
  const classes = named.map(({ name = '', type, authorized, issued }) =>
    newClass(name, authorized ?? issued ?? 0, type),
  )
  if (classes.length === 0 && shareholders.length > 0) {
    classes.push(newClass('Ordinary shares', entity.authorizedShares ?? 0))
  }
  const people = shareholders.map((holder): SetupPerson => {
    const held = classes.find(({ class_name }) => same(class_name, holder.shareClass)) ?? classes[0]
    const type = stakeholderTypes.find((one) => one === holder.type)
    const isCompany = isCompanyName(holder.name ?? '')
    return {
      ...newPersonOf(held?.key ?? ''),
      name: holder.name ?? '',
      stakeholder_type: type ?? (isCompany ? 'company' : 'founder'),
      email: holder.email ?? '',
      nationality: holder.nationality ?? null,
      addressText: holder.address ?? null,
      shares: holder.shares ?? null,
    }
  })
  for (const officer of officers) {
    const known = people.find(({ name }) => same(name, officer.name))
    if (known) known.isOfficer = true
    else if (officer.name) {
      people.push({
        ...newPersonOf(classes[0]?.key ?? ''),
        name: officer.name,
        stakeholder_type: 'advisor',
        nationality: officer.nationality ?? null,
        addressText: officer.address ?? null,
        isOfficer: true,
        isShareholder: false,
      })
    }
  }
  return { ...emptySetup(), classes, people }
}

const holderTypes: Record<string, string> = { company: 'institution', trust: 'institution' }

/** Everything that is written beside the company. A class holds at least what its holders have. */
export function setupPlan({ classes, people, includePool, poolSize, poolId }: Setup, parValue: number | null) {
  const named = people.filter(({ name }) => name.trim())
  const holders = named.filter(({ isShareholder }) => isShareholder)
  const issuedIn = (key: string) =>
    holders.reduce((sum, { shareClassKey, shares }) => sum + (shareClassKey === key ? (shares ?? 0) : 0), 0)
  const shareClasses = classes.map((one) => {
    const issued_shares = issuedIn(one.key)
    const authorized_shares = Math.max(one.authorized_shares, issued_shares)
    return { ...one, issued_shares, authorized_shares, price_per_share: parValue }
  })
  return {
    shareClasses,
    pool:
      includePool && poolSize && poolSize > 0
        ? {
            id: poolId,
            key: 'esop_pool',
            class_name: translations.t('legal:poolClass', 'ESOP Pool'),
            class_type: 'esop_pool',
            authorized_shares: poolSize,
            issued_shares: 0,
            price_per_share: parValue,
          }
        : null,
    stakeholders: named.map(
      ({ id, name, email, userId, stakeholder_type, nationality, addressText, isOfficer, isShareholder }) => ({
        id,
        name: name.trim(),
        stakeholder_type,
        email: email.trim() || null,
        userId,
        nationality,
        addressText,
        isOfficer,
        isShareholder,
      }),
    ),
    holdings: holders
      .filter(({ shares }) => shares && shares > 0)
      .map(({ id, holdingId, shareClassKey, shares, stakeholder_type }) => ({
        id: holdingId,
        stakeholderId: id,
        shareClassKey,
        shares,
        shareholderType: holderTypes[stakeholder_type] ?? stakeholder_type,
        pricePerShare: parValue,
      })),
    totals: {
      issuedShares: shareClasses.reduce((sum, { issued_shares }) => sum + issued_shares, 0),
      shareholderCount: holders.length,
      officerCount: named.filter(({ isOfficer }) => isOfficer).length,
    },
  } satisfies JsonObject
}
