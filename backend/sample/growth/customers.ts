import { sample } from '~/backend/server/samples/sample'
import { companyRows } from './customers/companies'
import { contactRows } from './customers/contacts'
import { dealRows } from './customers/deals'
import { healthRows } from './customers/health'
import { activityRows, launchCall, timelineRows } from './customers/timeline'

export default sample({
  rows: (start) => {
    const companies = companyRows(start)
    const contacts = contactRows(start)
    const deals = dealRows(start)
    return {
      hub_companies: Object.values(companies).flat(),
      hub_contacts: Object.values(contacts).flat(),
      hub_deals: deals,
      hub_business_timeline: timelineRows(start, deals),
      hub_crm_activities: activityRows(start),
      hub_communication_logs: [launchCall(start)],
      ...healthRows(start),
    }
  },
})
