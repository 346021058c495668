import { sample } from '~/backend/server/samples/sample'
import { approvalRows, requestRows, requestTypeRows } from './work/requests'
import { projectRows, taskPartRows, taskRows, workflowRows } from './work/tasks'

export default sample({
  rows: (start) => ({
    ...workflowRows(),
    projects: projectRows(start),
    hub_tasks: taskRows(start),
    ...taskPartRows(start),
    hub_request_types: requestTypeRows(),
    hub_work_requests: requestRows(start),
    workflow_approvals: approvalRows(start),
  }),
})
