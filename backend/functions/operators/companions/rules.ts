/** A rule of a companion app, as its database writes it out. */
export type Rule = { table: string; name: string; using: string | null; check: string | null }

export type RuleText = Pick<Rule, 'using' | 'check'>

export const quoted = (name: string): string => `"${name.replaceAll('"', '""')}"`

const ownIdentity = /\bauth\.uid\(\)/g
/** Names have at most 63 letters. */
const platformIdentity = /(?:"[^"]{1,63}"\.|\b\w{1,63}\.)?\bplatform_user\(\)/g
/** They ask in yet another way who somebody is, so that a person should read them first. */
const otherIdentity = /\bauth\.(?:jwt|email|role)\(\)|\b(?:current_user|session_user|current_setting)\b/i

const textOf = ({ using, check }: RuleText) => `${using ?? ''} ${check ?? ''}`

export const asksOwnIdentity = (rule: RuleText): boolean => textOf(rule).search(ownIdentity) >= 0
export const asksPlatform = (rule: RuleText): boolean => textOf(rule).search(platformIdentity) >= 0
export const needsReview = (rule: RuleText): boolean => otherIdentity.test(textOf(rule))

const replaceIn = ({ using, check }: RuleText, former: RegExp, next: string): RuleText => ({
  using: using?.replace(former, () => next) ?? null,
  check: check?.replace(former, () => next) ?? null,
})

/** The same rule for people as the platform knows them. */
export const toPlatform = (rule: RuleText, schema: string): RuleText =>
  replaceIn(rule, ownIdentity, `${quoted(schema)}.platform_user()`)

/** The same rule for people as the app itself knows them. */
export const toOwnIdentity = (rule: RuleText): RuleText => replaceIn(rule, platformIdentity, 'auth.uid()')

/** The statement that gives a rule other words. */
export const alterRule = (schema: string, { table, name }: Rule, { using, check }: RuleText): string =>
  [
    `alter policy ${quoted(name)} on ${quoted(schema)}.${quoted(table)}`,
    using !== null && `using (${using})`,
    check !== null && `with check (${check})`,
  ]
    .filter(Boolean)
    .join(' ')
