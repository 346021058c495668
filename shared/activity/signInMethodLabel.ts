import type { Text } from '~/packages/core/text'
import { text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'
import { jsonText } from '~/packages/db/jsonObject'
import type { UnifiedAuditEvent } from './unifiedEvent'

const providers: Record<string, Text> = {
  saml: text('audit:signIn.saml', 'SSO (SAML)'),
  email: text('audit:signIn.password', 'Email + Password'),
  oauth: text('audit:signIn.oauth', 'OAuth'),
  otp: text('audit:signIn.mail', 'Link or code by email'),
  recovery: text('audit:signIn.recovery', 'Link for a new password'),
}
const sources: Record<string, Text> = {
  sso_provision: text('audit:signIn.saml', 'SSO (SAML)'),
  invitation_accept: text('audit:signIn.invitation', 'Invitation Link'),
  internal_domain_auto_provision: text('audit:signIn.domain', 'Internal Domain Auto-Provision'),
}

/** How somebody had signed in; null where nothing says it. */
export function signInMethodLabel(
  { provider_type, details }: Pick<UnifiedAuditEvent, 'provider_type' | 'details'>,
  t: Translate,
): string | null {
  const known = provider_type ? providers[provider_type] : sources[jsonText(details.source)]
  return known ? t(known.key, known.english) : provider_type
}
