import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { pictureAside } from '~/backend/server/pictures/pictureAside'
import type { StoredObject } from '~/backend/server/storage/storedObject'
import { hasTooManyDots } from '~/packages/core/pdf/embedPicture'
import { unescaped } from '~/packages/core/unescaped'
import { companyDetailsOf, mapCompanyEntityToDetails } from '~/packages/core/workspace/companyDetails'
import type { Json } from '~/packages/db/database.types'
import type { ShownInvoice } from './readInvoice'

export const written = (...values: (Json | undefined)[]) =>
  values.filter((value): value is string => typeof value === 'string' && value !== '')

const publicFile = `
  select o.* from storage.objects o join storage.buckets b on b.id = o.bucket_id and b.public where o.bucket_id = $1 and o.name = $2`

/** A logo that everybody may see here, as an address that holds it. Others are not fetched: the address comes from a form. */
async function ownLogo(sql: Sql, { files }: Backend, address: string | null): Promise<string | undefined> {
  if (!address || address.startsWith('data:')) return address ?? undefined
  const [, bucket = 'logos', name = address] = /\/object\/public\/([^/]+)\/([^?]+)/.exec(address) ?? []
  const [object] = await sql.query<StoredObject>(publicFile, [bucket, unescaped(name).replaceAll('\0', '')])
  if (!object || !/png|jpe?g/.test(object.metadata.mimetype)) return undefined
  const bytes = new Uint8Array(
    await new Response(files.read(object.version, 0, object.metadata.size - 1)).arrayBuffer(),
  )
  const smaller = hasTooManyDots(bytes) ? await pictureAside({ file: bytes, format: 'Png', longestSide: 1200 }) : null
  if (smaller && 'problem' in smaller) return undefined
  return `data:${object.metadata.mimetype};base64,${Buffer.from(smaller?.bytes ?? bytes).toString('base64')}`
}

export type Issuer = Pick<ShownInvoice, 'seller' | 'workspace' | 'details'>

/** Whose paper it is: what stands at its head, with the logo. */
export async function paperHead(sql: Sql, backend: Backend, { seller, workspace, details }: Issuer) {
  const own = companyDetailsOf(seller && !seller.is_primary ? mapCompanyEntityToDetails(seller) : details)
  const company = {
    ...own,
    legal_name: own.legal_name || seller?.legal_name || seller?.entity_name,
  }
  const logo_url = await ownLogo(sql, backend, seller?.logo_url || workspace.brand_logo_url)
  return {
    company,
    branding: { logo_url, primary_color: workspace.color, company_name: company.legal_name || workspace.name },
  }
}
export type PaperHead = Awaited<ReturnType<typeof paperHead>>
