/*
 * Registers contracts as a tab on a company for those with the permission 'crm', along with help,
 * live lists and field names. Tab, count and help are imported inside functions, so their code
 * loads when one of these is called.
 */
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  parts: [
    {
      place: 'company tabs',
      order: 10,
      permission: 'crm',
      part: () => import('./ContractsTab').then((file) => file.ContractsTab),
      tab: {
        id: 'contracts',
        label: text('nav:contracts', 'Contracts'),
        // Shares its module with the list query, and takes the company whose tab is shown.
        count: (companyId) => import('./contractsData').then((file) => file.countContracts(companyId)),
      },
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [{ table: 'hub_company_contracts', lists: ['company-contracts', 'record-tab-count', 'crm-activities'] }],
  fields: {
    contract_name: text('contracts:field.name', 'name'),
    contract_start: text('contracts:field.start', 'start'),
    contract_end: text('contracts:field.end', 'end'),
    annual_value: text('contracts:field.value', 'annual value'),
    payment_status: text('contracts:field.payment', 'payment'),
  },
})
