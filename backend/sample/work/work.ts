import { sample } from '~/backend/server/samples/sample'
import {
  approvalRows,
  requestFieldRows,
  requestLinkRows,
  requestRows,
  requestTypeRows,
  workOnRequests,
} from './work/requests'
import { projectRows, taskPartRows, taskRows, workflowRows } from './work/tasks'

export default sample({
  rows: (start) => ({
    ...workflowRows(),
    projects: projectRows(start),
    hub_tasks: taskRows(start),
    ...taskPartRows(start),
    hub_request_types: requestTypeRows(),
    hub_request_type_fields: requestFieldRows(),
    hub_work_requests: requestRows(start),
    hub_request_escalation_links: requestLinkRows(),
    workflow_approvals: approvalRows(start),
  }),
  afterwards: workOnRequests,
})
