/*
 * Lists the enabled conversion actions of a Google Ads account and creates new ones. Rows from
 * search are checked against the row schema and reshaped, while add goes the other way and sends
 * one create operation through mutate. Both directions share the categories table, so a category
 * translated on the way out is translated back on the way in.
 */
import * as v from 'valibot'
import { identity, type ConversionNetwork } from './adNetwork'
import { mutate, search } from './googleApi'

const row = v.object({
  conversionAction: v.object({
    id: identity,
    name: v.string(),
    category: v.string(),
    valueSettings: v.optional(v.object({ defaultValue: v.optional(v.number(), 0) }), {}),
    tagSnippets: v.optional(
      v.array(
        v.object({
          pageFormat: v.optional(v.string()),
          globalSiteTag: v.optional(v.string(), ''),
          eventSnippet: v.optional(v.string(), ''),
        }),
      ),
      [],
    ),
  }),
})

/** Google knows leads by how they come. */
const categories: Record<string, string> = { LEAD: 'SUBMIT_LEAD_FORM' }

/** What counts as brought in by ads. */
export const googleConversions: ConversionNetwork = {
  async list({ connection, account }) {
    const query = `SELECT conversion_action.id, conversion_action.name, conversion_action.category,
      conversion_action.value_settings.default_value, conversion_action.tag_snippets FROM conversion_action
      WHERE conversion_action.status = 'ENABLED' ORDER BY conversion_action.name`
    const rows = await search(connection, account, query, row)
    // The category is looked up backwards, from Google's word to ours: SUBMIT_LEAD_FORM becomes
    // LEAD, and a category not in the table passes through unchanged. An action without value
    // settings gets the value 0.
    return rows.map(({ conversionAction: { id, name, category, valueSettings, tagSnippets } }) => {
      // An action can have snippets for several page formats, and only the HTML one is used. The
      // site tag goes before the event snippet; an empty part is dropped so that no stray line
      // break remains, and without an HTML snippet the code is ''.
      const tag = tagSnippets.find(({ pageFormat }) => pageFormat === 'HTML')
      return {
        id,
        name,
        category: Object.entries(categories).find(([, theirs]) => theirs === category)?.[0] ?? category,
        value: valueSettings.defaultValue,
        code: tag ? [tag.globalSiteTag, tag.eventSnippet].filter(Boolean).join('\n') : '',
      }
    })
  },

  async add(access, { name, category, conversion_type: type, counting_type: countingType, value_settings: value }) {
    // Without value settings the spread adds nothing, so the key is absent from the request. The
    // currency is that of the account, not a choice of the caller.
    const create = {
      name,
      category: categories[category] ?? category,
      type,
      countingType,
      status: 'ENABLED',
      ...(value && {
        valueSettings: {
          defaultValue: value.default_value,
          defaultCurrencyCode: access.account.currency,
          alwaysUseDefaultValue: value.always_use_default,
        },
      }),
    }
    await mutate(access, [{ conversionActionOperation: { create } }])
  },
}
