import type { Backend, Visit } from '~/backend/server/backend'
import { service } from '~/backend/server/database/database'
import { sharedLimiter } from '~/backend/server/limiter'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { accountByEmail, type Newcomer } from './accounts'
import { AuthProblem } from './authProblem'
import { newMailedToken, type MailKind } from './mailedTokens'

/** By address and machine: nobody else can use up what the owner of an address may ask for. */
const mailsAnHour = sharedLimiter('mail', 5, 60 * 60_000)
/** To all addresses together: enough for an office. */
const mailsOfMachine = sharedLimiter('mails', 100, 60 * 60_000)

type Wish = {
  kind: MailKind
  email: string
  /** The account to open where the address has none; without it the mail says that there is none. */
  newcomer?: Omit<Newcomer, 'email'>
  codeChallenge?: string
  /** The name under which the person knows the product. */
  product?: string
  /** Off where the page that the person waits on has no field for it. */
  hasCode?: boolean
  /** Where the link of a token leads. */
  link: (token: string, kind: MailKind) => string
}

type Asking = Pick<Visit, 'from'> & { backend: Backend }

const textsFor = (product: string) => ({
  signup: {
    subject: 'Confirm your address',
    text: `Welcome to ${product}. Confirm that this address is yours, and your account is ready.`,
    label: 'Confirm address',
  },
  magiclink: {
    subject: 'Your sign-in link',
    text: `Open this link to sign in to ${product}. It works once, for 15 minutes.`,
    label: 'Sign in',
  },
  recovery: {
    subject: 'Choose a new password',
    text: `Somebody asked for a new password for your ${product} account. If it was not you, nothing needs to be done.`,
    label: 'Choose a password',
  },
  known: {
    subject: 'You already have an account',
    text: `Somebody tried to sign up to ${product} with this address, which has an account. This link signs you in.`,
    label: 'Sign in',
  },
  unknown: {
    subject: 'There is no account with this address',
    text: `Somebody asked to sign in to ${product} with this address, but it has no account. You can create one.`,
    label: 'Create an account',
  },
})

/**
 * Mails a link and a code. Whoever asks learns nothing: the answer and what is done are alike for an address with and
 * without an account, and only the mail tells its owner.
 */
export async function mailLink(wish: Wish, { backend, from }: Asking): Promise<void> {
  const { kind, email, newcomer, codeChallenge, hasCode = true, link } = wish
  const texts = textsFor(wish.product ?? 'Zorvex')
  const { database } = backend
  if (!(await mailsAnHour.take(database, `${email} ${from}`)) || !(await mailsOfMachine.take(database, from))) {
    throw new AuthProblem(429, 'over_email_send_rate_limit', 'Enough mail was sent. Try again in an hour.')
  }
  await database.transaction(service, async (sql) => {
    const isKnown = (await accountByEmail(sql, email)) !== undefined
    if (!isKnown && !newcomer) {
      const { label, ...text } = texts.unknown
      return sendMessage(sql, {
        kind: 'mail',
        to: email,
        ...text,
        link: { label, href: `${backend.address}/auth/signup` },
      })
    }
    const isAgain = isKnown && kind === 'signup'
    const tokenKind = isAgain ? 'magiclink' : kind
    const { label, ...text } = texts[isAgain ? 'known' : kind]
    const wanted = { email, kind: tokenKind, newcomer: isKnown ? undefined : newcomer, codeChallenge }
    const { token, code } = await newMailedToken(sql, wanted, backend.secrets.signingKey)
    return sendMessage(sql, {
      kind: 'mail',
      to: email,
      ...text,
      code: hasCode ? code : undefined,
      link: { label, href: link(token, tokenKind) },
    })
  })
}
