import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import type { Database } from '~/packages/db/database.types'
import { addAlias, aliasToAdd, removeAlias } from './admin/aliases'
import { changeMailbox, mailboxChange } from './admin/changeMailbox'
import { deleteGroup, groupToSave, saveGroup } from './admin/groups'
import { readOverview } from './admin/overview'
import { writeMailLog } from './admin/writeMailLog'
import { addDomain } from './domains/addDomain'
import type { DnsRecord } from './domains/records'
import { checkDomain } from './domains/checkDomain'
import { provisionMailbox } from './domains/provisionMailbox'
import { createMailbox, deleteMailbox, mailboxDomains, mailboxToMake } from './mailboxes/mailboxes'

const byMembers = ['list_mailbox_domains', 'create_mailbox', 'delete_mailbox'] as const

type MailDomain = Omit<Database['public']['Tables']['email_domains']['Row'], 'dns_records'> & {
  dns_records: DnsRecord[]
}

const body = v.object({
  action: v.picklist([
    'list_domains',
    'add_domain',
    'check_domain',
    'remove_domain',
    'provision_department_mailbox',
    'read_overview',
    'change_mailbox',
    'save_group',
    'delete_group',
    'add_alias',
    'remove_alias',
    ...byMembers,
  ]),
  workspaceId: v.pipe(v.string(), v.uuid()),
  data: v.optional(
    v.object({
      domain: v.optional(v.pipe(v.string(), v.maxLength(1000)), ''),
      domainId: v.optional(v.string(), ''),
      department: v.optional(v.pipe(v.string(), v.regex(/^[a-z]{2,30}$/))),
      mailboxId: v.optional(v.pipe(v.string(), v.uuid())),
      mailbox: v.optional(mailboxToMake),
      change: v.optional(mailboxChange),
      group: v.optional(groupToSave),
      groupId: v.optional(v.string(), ''),
      alias: v.optional(aliasToAdd),
      aliasId: v.optional(v.string(), ''),
    }),
    {},
  ),
})

/** The mail of a workspace: its domains for administrators, and mailboxes, of which everybody may have their own. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { action, workspaceId, data } = await readBody(call.request, body)
  const [place] = await call.asCaller((sql) =>
    sql.query<{ is_admin: boolean }>(
      `select id in (select my_workspaces('admin', 'manage')) as is_admin from my_workspaces() id where id = $1`,
      [workspaceId],
    ),
  )
  const isForMembers = byMembers.some((one) => one === action)
  if (!place || (!place.is_admin && !isForMembers)) {
    throw new FunctionProblem(403, 'Only administrators can manage the email of a workspace')
  }
  const who = { workspaceId, userId: call.userId, isAdmin: place.is_admin }
  if (action === 'list_mailbox_domains') return { mailbox_domains: await mailboxDomains(call, workspaceId) }
  if (action === 'create_mailbox') {
    if (!data.mailbox) throw new FunctionProblem(400, 'mailbox: say which one is wanted')
    return { mailbox: await createMailbox(call, who, data.mailbox) }
  }
  if (action === 'delete_mailbox') return deleteMailbox(call, who, data.mailboxId)
  if (action === 'read_overview') return { overview: await readOverview(call, workspaceId) }
  if (action === 'change_mailbox') {
    if (!data.change) throw new FunctionProblem(400, 'change: say what changes')
    return { mailbox: await changeMailbox(call, who, data.change) }
  }
  if (action === 'save_group') {
    if (!data.group) throw new FunctionProblem(400, 'group: say which one is wanted')
    return { group: await saveGroup(call, who, data.group) }
  }
  if (action === 'delete_group') return deleteGroup(call, who, data.groupId)
  if (action === 'add_alias') {
    if (!data.alias) throw new FunctionProblem(400, 'alias: say which one is wanted')
    return { alias: await addAlias(call, who, data.alias) }
  }
  if (action === 'remove_alias') return removeAlias(call, who, data.aliasId)
  if (action === 'add_domain') {
    const domain = await addDomain(call, workspaceId, data.domain)
    await call.asService((sql) => writeMailLog(sql, who, 'domain_added', { domain: domain.domain }))
    return { domain }
  }
  if (action === 'check_domain') return { domain: await checkDomain(call, workspaceId, data.domainId) }
  if (action === 'provision_department_mailbox') {
    if (!data.department) throw new FunctionProblem(400, 'department: say which department is meant')
    return { mailbox: await provisionMailbox(call, workspaceId, data.department) }
  }
  return call.asService(async (sql) => {
    if (action === 'remove_domain') {
      const [gone] = await sql.query<{ domain: string }>(
        'delete from email_domains where workspace_id = $1 and id::text = $2 returning domain',
        [workspaceId, data.domainId],
      )
      if (gone) await writeMailLog(sql, who, 'domain_removed', gone)
    }
    const domains = 'select * from email_domains where workspace_id = $1 order by created_at desc'
    return { domains: await sql.query<MailDomain>(domains, [workspaceId]) }
  })
})
