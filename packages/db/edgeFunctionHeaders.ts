import { backendKey } from './backendSettings'

/** The headers of an edge-function request made with a token. */
export function edgeFunctionHeaders(token: string | null | undefined): Record<string, string> {
  const headers: Record<string, string> = { 'Content-Type': 'application/json', apikey: backendKey }
  return token ? { ...headers, Authorization: `Bearer ${token}` } : headers
}
