import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { systemTemplatesOf } from '~/shared/documents/systemTemplates'
import { findTemplateSet, templateOf } from '~/shared/documents/templateSets'

const modern = findTemplateSet('modern')!

/** The built-in order form without prices: it goes into the crate with the goods. */
const deliveryNote = templateOf(modern, 'order_form')
  .html.replace('>Order form<', '>Delivery note<')
  .replace(/<th class="ta-r">.*?<\/th><\/tr>/, '</tr>')
  .replace(/<td class="ta-r">\{\{unit_price\}\}.*?<\/tr>/, '</tr>')
  .replace(/<div class="totals">.*?<\/div><\/div>/, '')

/** The built-in agreement, with what matters when pieces travel. */
const loanAgreement = templateOf(modern, 'agreement')
  .html.replace('>Agreement<', '>Loan agreement<')
  .replace('What we agree', 'The loan')
  .replace('The parties work together as described here.', 'We lend the pieces listed here for your exhibition.')
  .replace('What each party does', 'Care and insurance')
  .replace(
    /Each party does its part.*?stands in the way\./,
    'You insure the pieces from collection to return, show them behind glass or out of reach, and tell us at once about any damage.',
  )
  .replace(
    'Each party bears its own costs unless the parties agree otherwise in writing.',
    'You pay for transport both ways.',
  )

const own = [
  { name: 'Delivery note', template_type: 'order_form', category: 'sales', html_content: deliveryNote },
  {
    name: 'Loan agreement for exhibitions',
    template_type: 'agreement',
    category: 'legal',
    html_content: loanAgreement,
  },
]

export default sample({
  rows: (start) => {
    const common = { workspace_id: halden, created_by: sampleId('Maya Okafor'), created_at: start.at(-40, '10:00') }
    const system = systemTemplatesOf(modern).map((row) => ({ ...row, is_system: true }))
    return {
      hub_proposal_templates: [...system, ...own].map((row) => ({
        ...common,
        ...row,
        id: sampleId(`Template ${row.name}`),
      })),
    }
  },
  async afterwards(sql) {
    await sql.query('select set_missing_default_templates($1)', [halden])
  },
})
