/*
 * Fills five further companies, each with one owner and one contact, that between them show a
 * workspace in use, suspended and deleted. One entry in `companies` feeds all the tables, and its
 * optional fields decide which extra rows and values appear. Ids are derived again from the names
 * wherever they are needed, so nothing has to be handed from one table to the next. Once the rows
 * are in, `afterwards` runs the count over the workspaces.
 */
import { sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

/**
 * `name` is also the source of the workspace id, and other samples use it to refer to the same
 * workspace. Renaming a company here means renaming it there as well.
 */
type Company = {
  name: string
  slug: string
  /** Days ago. */
  since: number
  /**
   * Left out for Old Mill Prints, which stores null.
   */
  via?: 'ios' | 'android' | 'web'
  app?: string
  /**
   * `lastSeen` is a positive number of days ago and is negated in `ownerOf`.
   */
  owner: [name: string, email: string, lastSeen: number]
  /**
   * The text serves as switch and as reason: when it is there, the company gets a row in
   * `workspace_access_control`.
   */
  suspended?: string
  /**
   * Works the same way for deletion. It sets the time, the person and the reason on the workspace,
   * and turns the owner's profile to `deactivated`.
   */
  deleted?: string
  /** What was in it a month ago. */
  before?: number
}

/** Other companies on the platform, which only its own people see. */
const companies: Company[] = [
  {
    name: 'Fjordlys Bakery',
    slug: 'fjordlys',
    since: 210,
    via: 'ios',
    app: 'Counter',
    owner: ['Ingrid Moe', 'ingrid@fjordlys.example', 0],
    before: 1,
  },
  {
    name: 'Kaia Studio',
    slug: 'kaia-studio',
    since: 95,
    via: 'web',
    owner: ['Kaia Lunde', 'kaia@kaia.example', 2],
    suspended: 'The card for the subscription was refused three times',
    before: 2,
  },
  {
    name: 'Taller Ruiz',
    slug: 'taller-ruiz',
    since: 41,
    via: 'android',
    owner: ['Lucía Ruiz', 'lucia@taller.example', 44],
    before: 2,
  },
  {
    name: 'Norrsken Glas',
    slug: 'norrsken',
    since: 12,
    via: 'web',
    owner: ['Sofie Dahlgren', 'sofie@norrskenglas.example', 1],
  },
  {
    name: 'Old Mill Prints',
    slug: 'old-mill',
    since: 400,
    owner: ['Edith Marsh', 'edith@oldmill.example', 60],
    deleted: 'Asked by the owner in ticket 1042',
  },
]

/**
 * Called anew for accounts, profiles and memberships, and gives the same id each time because that
 * rests on the name alone. Two owners with the same name would share one account.
 */
const ownerOf = (company: Company, start: SampleStart) => {
  const [name, email, lastSeen] = company.owner
  return { id: sampleId(name), name, email, last_seen_at: start.at(-lastSeen, '10:00') }
}

/**
 * Meant for companies with a reason in `suspended`, since it sets `is_suspended` whatever it is
 * given. The caller filters for that first. The time is repeated in `super_admin_log`, so the two
 * have to be changed together.
 */
const access = (company: Company, start: SampleStart) => ({
  workspace_id: sampleId(company.name),
  is_suspended: true,
  suspension_reason: company.suspended,
  suspended_at: start.at(-3, '09:30'),
})

export default sample({
  // `workspace_substance` takes in Halden Ceramics too, and skips companies without `before`.
  // Norrsken Glas is 12 days old and so has no figure from a month ago.
  rows: (start) => ({
    'auth.users': companies.map((company) => {
      const { id, name, email } = ownerOf(company, start)
      return {
        id,
        email,
        encrypted_password: start.passwordHash,
        email_confirmed_at: start.at(-company.since, '09:00'),
        raw_user_meta_data: { full_name: name },
      }
    }),
    profiles: companies.map((company) => {
      const { id, name, email, last_seen_at } = ownerOf(company, start)
      // Any reason for deletion, being a text that is not empty, counts as true here.
      const status = company.deleted ? 'deactivated' : 'active'
      // Takes the first two words. A third word in a name would be lost from `last_name`, though
      // `display_name` would keep it.
      const [first_name, last_name] = name.split(' ')
      return {
        user_id: id,
        email,
        display_name: name,
        first_name,
        last_name,
        last_seen_at,
        status,
        company: company.name,
      }
    }),
    workspaces: companies.map((company) => ({
      id: sampleId(company.name),
      name: company.name,
      slug: company.slug,
      created_at: start.at(-company.since, '09:00'),
      created_via: company.via ?? null,
      app_flavor_label: company.app ?? null,
      deleted_at: company.deleted ? start.at(-4, '14:20') : null,
      deleted_by: company.deleted ? sampleId('Kim Arden') : null,
      deletion_reason: company.deleted ?? null,
    })),
    memberships: companies.map((company) => {
      const { id, last_seen_at } = ownerOf(company, start)
      const place = { workspace_id: sampleId(company.name), user_id: id }
      // The membership was last active when the owner was last seen, so both tables tell the same
      // story.
      return { ...place, role: 'owner', source: 'provisioning', last_active_at: last_seen_at }
    }),
    hub_contacts: companies.map((company) => ({
      workspace_id: sampleId(company.name),
      first_name: 'First',
      last_name: 'Customer',
      email: `customer@${company.slug}.example`,
    })),
    workspace_access_control: companies.filter(({ suspended }) => suspended).map((company) => access(company, start)),
    platform_settings: [
      {
        setting_key: 'support_address',
        description: 'Where people write whose workspace is suspended',
        setting_value: 'support@zorvex.example',
      },
    ],
    super_admin_log: [
      {
        action: 'suspend_workspace',
        target_type: 'workspace',
        target_id: sampleId('Kaia Studio'),
        target_name: 'Kaia Studio',
        super_admin_id: sampleId('Kim Arden'),
        created_at: start.at(-3, '09:30'),
      },
    ],
    workspace_substance: [{ name: 'Halden Ceramics', before: 1870 }, ...companies].flatMap(({ name, before }) =>
      before ? [{ workspace_id: sampleId(name), total: before, totals: { [start.day(-30)]: before } }] : [],
    ),
  }),
  async afterwards(sql) {
    // Goes over all workspaces that are not deleted, not just those of this sample. Old Mill
    // Prints is left out because its `deleted_at` is set.
    await sql.query('select internal.count_substance(id) from workspaces where deleted_at is null')
  },
})
