import type { Answer } from '~/backend/server/backend'
import { isOtherHost } from '~/backend/server/sites/siteHost'
import { assistantSubjects } from '~/packages/core/connections/assistantAccess'

/** Tells assistants where they read, and how they ask a person to let them: at addresses that they know beforehand. */
export const describeAssistants: Answer = async ({ url }, { address }) => {
  const functions = `${address}/functions/v1`
  const descriptions: Record<string, object> = {
    'protected-resource': {
      resource: `${functions}/mcp`,
      resource_name: 'Zorvex',
      authorization_servers: [address],
      bearer_methods_supported: ['header'],
      scopes_supported: assistantSubjects,
    },
    'authorization-server': {
      issuer: address,
      authorization_endpoint: `${address}/auth/connect`,
      token_endpoint: `${functions}/mcp-token`,
      registration_endpoint: `${functions}/mcp-register`,
      scopes_supported: assistantSubjects,
      response_types_supported: ['code'],
      grant_types_supported: ['authorization_code', 'refresh_token'],
      token_endpoint_auth_methods_supported: ['none'],
      code_challenge_methods_supported: ['S256'],
      authorization_response_iss_parameter_supported: true,
    },
  }
  // The first one may be asked for with the path of what it describes.
  const name = url.pathname
    .replace('/.well-known/oauth-', '')
    .replace(/^(protected-resource)\/functions\/v1\/mcp$/, '$1')
  const found = isOtherHost(url, address) ? undefined : descriptions[name]
  return found ? Response.json(found) : Response.json({ error: 'not_found' }, { status: 404 })
}
