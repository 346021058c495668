import { createHash } from 'node:crypto'
import { isStoreEmbed } from '~/packages/core/hosts/storeEmbed'
import { templatePreviewPath } from '~/packages/core/hosts/templatePreview'
import { service, type Database } from './database/database'

/**
 * The sites for which the access in an address was made, and all where it names none. They may go on showing the page after the access has ended: it
 * then says so.
 */
export async function embeddersOf(address: string, database: Database): Promise<string[]> {
  // Templates of the catalogue are there for everybody, forms and stores for every website.
  const { pathname, searchParams } = new URL(address)
  const isForm = pathname.startsWith('/form/') && searchParams.get('embed') === '1'
  if (pathname === templatePreviewPath || isForm || isStoreEmbed(pathname)) return ['https:', 'http:']
  const [, token] = /^\/embed\/([\w-]+)/.exec(pathname) ?? []
  if (!token) return []
  const hash = createHash('sha256').update(token).digest('hex')
  const [access] = await database.transaction(service, (sql) =>
    sql.query<{ allowed_origins: string[] | null }>(
      'select allowed_origins from embed_access_tokens where token_hash = $1',
      [hash],
    ),
  )
  if (access && !access.allowed_origins?.length) return ['https:', 'http:']
  // As plain origins, since the answer names them in a policy.
  const origins = (access?.allowed_origins ?? []).map((site) => URL.parse(site)?.origin ?? '')
  return origins.filter((origin) => /^https?:/.test(origin))
}
