import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { newMailedToken } from '~/backend/server/auth/mailedTokens'
import { textsForPerson } from '~/backend/server/notices/inReadersLanguage'
import { sendMessage } from '~/backend/server/outbox/sendMessage'

/** A link that confirms somebody's new address, for a day. It signs nobody in: administrators may hand on those to their own domains. */
export async function newAddressLink(sql: Sql, userId: string, email: string, backend: Backend): Promise<string> {
  const wish = { email, kind: 'address', newcomer: { data: { account: userId } } } as const
  const { token } = await newMailedToken(sql, wish, backend.secrets.signingKey)
  return `${backend.address}/auth/confirm-address?${new URLSearchParams({ token })}`
}

export async function mailAddressLink(sql: Sql, userId: string, email: string, backend: Backend): Promise<void> {
  const t = await textsForPerson(sql, userId)
  await sendMessage(sql, {
    kind: 'mail',
    to: email,
    isOfPlatform: true,
    subject: t('notices:newAddress', 'Confirm your new address'),
    text: t(
      'notices:newAddressText',
      'From now on you sign in to Zorvex with this address, once you have confirmed that it is yours. The link works for 24 hours.',
    ),
    link: {
      label: t('notices:confirmAddress', 'Confirm address'),
      href: await newAddressLink(sql, userId, email, backend),
    },
  })
}
