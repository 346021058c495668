import { countryCode } from '~/packages/core/countries'
import { currencyOfCountry } from '~/packages/core/currencyOfCountry'
import { taxOfCountry } from '~/packages/core/taxOfCountry'
import { updateWorkspace } from '~/packages/core/workspace/updateWorkspace'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { Json } from '~/packages/db/database.types'

type Usual = { currency?: Json; tax?: Json }

/**
 * Whoever corrects the country before the first invoice gets its currency and its usual tax on papers, too. What somebody has chosen
 * stays.
 */
export async function followCountry(
  workspaceId: string,
  countries: { former: string; next: string },
  documentDefaults: Json | undefined,
): Promise<void> {
  const [former, next] = [countryCode(countries.former), countryCode(countries.next)]
  if (!next || next === former) return
  if ((await backendClient.rpc('has_invoices', { p_workspace_id: workspaceId }).throwOnError()).data) return
  // Whoever owes no tax has chosen 0.
  const isUsual = (value: Json | undefined, usual: Json | undefined) => (value ?? '') === '' || value === usual
  const inNext = ({ currency, tax }: Usual) => ({
    currency: isUsual(currency, former && currencyOfCountry(former)) ? currencyOfCountry(next) : currency,
    tax: isUsual(tax, former && taxOfCountry(former)) ? (taxOfCountry(next) ?? null) : tax,
  })
  const { default_currency, default_tax_rate } = jsonObject(documentDefaults)
  const { currency, tax } = inNext({ currency: default_currency, tax: default_tax_rate })
  const settings = { document_defaults: { default_currency: currency, default_tax_rate: tax } }
  await updateWorkspace(workspaceId, { settings })
  // The first company has both as well, once there is one.
  const companies = backendClient.from('equity_entities').select('id, currency, metadata').eq('is_primary', true)
  const { data: company } = await companies.eq('workspace_id', workspaceId).maybeSingle().throwOnError()
  if (!company) return
  const metadata = jsonObject(company.metadata ?? undefined)
  const papers = jsonObject(metadata.document_defaults)
  const own = inNext({ currency: company.currency, tax: papers.default_tax_rate })
  const changed = { ...metadata, document_defaults: { ...papers, default_tax_rate: own.tax } }
  await backendClient
    .from('equity_entities')
    .update({ currency: jsonText(own.currency), metadata: changed })
    .eq('id', company.id)
    .throwOnError()
}
