/*
 * Builds the three sample workspaces and what gives them shape: members with their roles and
 * managers, groups, legal companies, imports from an older product and the apps switched on. The
 * lists at the top are plain data, and helpers such as members and papers turn them into rows
 * inside the rows function. People and workspaces are named by their text and become ids through
 * sampleId, so spelling is what holds the references together. The apps come last, in afterwards,
 * because they are selected from tables in the database.
 */
import { branding, company_details, sign } from './workspaces/haldenPapers'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

/**
 * The members helper makes its workspace_id from the name of the workspace, so these ids have to
 * come from exactly those names. The same goes for the imported halden, which must equal the id
 * made from Halden Ceramics, or its memberships would point nowhere.
 */
const shop = sampleId('Halden Shop')
const brevik = sampleId('Brevik Shipping')

/**
 * Spread into the two Halden workspaces; Brevik Shipping goes without a preset.
 */
const everything = { applied_preset_key: 'everything' }

/**
 * The last part tells when the person was last active, as a day from the start and a clock time.
 */
type Member = [name: string, role: string, lastSeen: [day: number, clock: string]]

/**
 * The order counts: the shop takes its two members by position, team[0] for Maya and team[7] for
 * Oskar. Someone put in above Oskar would move into the shop in his place, so new people belong at
 * the end.
 */
const team: Member[] = [
  ['Maya Okafor', 'owner', [0, '08:02']],
  ['Jonas Lind', 'editor', [0, '08:20']],
  ['Priya Raman', 'editor', [-1, '17:40']],
  ['Samir Haddad', 'admin', [0, '07:15']],
  ['Aiko Maeda', 'editor', [-1, '16:05']],
  ['Elin Berg', 'billing_admin', [-1, '15:30']],
  ['Leila Hassan', 'hr_admin', [-2, '14:10']],
  ['Oskar Nyman', 'editor', [0, '08:55']],
  ['Nadia Rossi', 'editor', [0, '08:31']],
  ['Freya Holm', 'editor', [-3, '12:00']],
  ['Marco Conti', 'editor', [-1, '13:20']],
  ['Bilal Khan', 'editor', [-1, '18:45']],
  ['Tomas Novak', 'editor', [-4, '09:10']],
  ['Ida Solheim', 'viewer', [-1, '11:25']],
]

/** Who leads whom; the others report to Maya. */
const teams: Record<string, string[]> = {
  'Samir Haddad': ['Bilal Khan', 'Tomas Novak', 'Marco Conti', 'Ida Solheim'],
  'Jonas Lind': ['Priya Raman', 'Nadia Rossi'],
}
/**
 * Maya has no entry in teams, so looking her up there gives undefined and the search goes on to
 * the next manager.
 */
const managers = ['Maya Okafor', ...Object.keys(teams)]
/**
 * The first manager whose list holds the name wins. Nadia Rossi is found under Jonas Lind; Jonas
 * himself is in no list and falls back to Maya. Maya would get herself, so the memberships below
 * treat her apart.
 */
const managerOf = (name: string) => managers.find((manager) => teams[manager]?.includes(name)) ?? 'Maya Okafor'

/**
 * The line breaks are part of the text. Indenting these lines to fit the code would put the spaces
 * into the terms of each proposal.
 */
const proposalTerms = `Prices hold until the day named above, without delivery.
We fire to order and deliver within eight weeks of your signature.
Pieces made by hand differ slightly in size and colour.
What arrives broken we replace at no cost, if we hear of it within ten days.`

/** How the papers of a company begin. */
const papers = (legal_form: string, default_tax_rate: number, footer_text: string) => ({
  legal_form,
  document_defaults: {
    default_tax_rate,
    default_payment_terms: 'Payment within 30 days',
    default_valid_days: 30,
    footer_text,
    legal_disclaimer: 'Late payments bear interest as the law allows.',
    by_type: { proposal: { terms: proposalTerms } },
  },
})

/**
 * Exported so that other modules can show the same number as the main company below.
 */
export const companyPhone = '+47 22 41 80 00'

/**
 * All of these are registered in the workspace of Halden Ceramics, the shop's company too. Ids
 * come from legal_name, which must therefore be unique, and one company is marked as primary.
 * Share capital follows from shares times par value: 1,500,000 at 0.1 makes 150,000 for the first,
 * and 30,000 at 1 makes 30,000 for the second. The tax rate in the papers goes with the country,
 * 25 in Norway and 10 in Australia.
 */
const companies = [
  {
    entity_name: 'Halden Ceramics',
    legal_name: 'Halden Ceramics AS',
    entity_type: 'corporation',
    jurisdiction: 'Norway',
    authorized_shares: 1_500_000,
    par_value: 0.1,
    email: 'hello@halden.example',
    phone: companyPhone,
    website: 'halden.example',
    registration_number: '918 273 645',
    tax_id: 'NO 918 273 645 MVA',
    currency: 'EUR',
    is_primary: true,
    address: { street: 'Ovnsgata 4', postal_code: '0556', city: 'Oslo', country: 'Norway' },
    metadata: papers('no_as', 25, 'Foretaksregisteret'),
  },
  {
    entity_name: 'Halden Shop',
    legal_name: 'Halden Shop AS',
    entity_type: 'corporation',
    jurisdiction: 'Norway',
    authorized_shares: 30_000,
    par_value: 1,
    email: 'shop@halden.example',
    website: 'halden.example',
    registration_number: '927 364 518',
    tax_id: 'NO 927 364 518 MVA',
    currency: 'EUR',
    is_primary: false,
    address: { street: 'Torggata 18', postal_code: '0181', city: 'Oslo', country: 'Norway' },
    metadata: papers('no_as', 25, 'Foretaksregisteret'),
  },
  {
    entity_name: 'Halden Ceramics Australia',
    legal_name: 'Halden Ceramics Pty Ltd',
    entity_type: 'corporation',
    jurisdiction: 'Australia',
    authorized_shares: 100,
    par_value: 1,
    email: 'melbourne@halden.example',
    website: 'halden.example',
    registration_number: '000 000 019',
    tax_id: '00 000 000 019',
    currency: 'AUD',
    is_primary: false,
    address: { street: '7 Wattle Lane', postal_code: '3000', city: 'Melbourne', state: 'VIC', country: 'Australia' },
    metadata: papers('au_pty', 10, 'ACN 000 000 019'),
  },
]

/**
 * Spread first into each workspace, so that its own keys can replace these, as Brevik does with
 * brand_slug. The spread is shallow: a workspace that brings settings of its own replaces the
 * whole object, and has to spread common.settings into it again to keep the document defaults.
 */
const common = {
  brand_slug: 'zorvex',
  created_via: 'web',
  settings: { document_defaults: { default_currency: 'EUR', default_tax_rate: 25 } },
}

/** `since` puts the workspaces of a person in order; the oldest opens first. */
const members = (workspace: string, since: number, people: Member[], start: SampleStart) =>
  people.map(([name, role, [day, clock]]) => ({
    id: sampleId(`${name} in ${workspace}`),
    workspace_id: sampleId(workspace),
    user_id: sampleId(name),
    role,
    created_at: start.at(since, '09:00'),
    last_active_at: start.at(day, clock),
    // Whoever only looks sees no designs by their role alone.
    module_permissions: role === 'viewer' ? { create: 'view', marketing: 'view' } : {},
    // Maya knows her way: on Home the first steps are folded.
    setup_checklist: name === 'Maya Okafor' ? { collapsed: true } : null,
  }))

/**
 * The first name in a group becomes its admin, so Aiko, Jonas and Oskar lead theirs. Somebody may
 * stand in several groups, as Nadia does.
 */
const groups = {
  Studio: ['Aiko Maeda', 'Freya Holm', 'Bilal Khan', 'Tomas Novak', 'Ida Solheim'],
  Sales: ['Jonas Lind', 'Priya Raman', 'Nadia Rossi'],
  Shop: ['Oskar Nyman', 'Nadia Rossi', 'Marco Conti'],
}
/**
 * Needs the same keys as groups, since the colour is looked up by the name of the group.
 */
const groupColors = { Studio: '#8B5CF6', Sales: '#3B82F6', Shop: '#F59E0B' }
/**
 * Object.keys is typed as string[]; the cast brings back the exact names, without which the
 * lookups in groups and groupColors would not pass the type check.
 */
const groupNames = Object.keys(groups) as (keyof typeof groups)[]

export default sample({
  // Maya belongs to two workspaces, Halden Ceramics since day -900 and the shop since day -300, so
  // the first is the older and opens first. The shop's memberships are added without reports_to
  // and is_manager, which are worked out for the main team alone.
  rows: (start) => ({
    workspaces: [
      {
        ...common,
        ...everything,
        id: halden,
        name: 'Halden Ceramics',
        slug: 'halden',
        allowed_email_domains: ['halden.example'],
        brand_logo_url: branding.logo_url,
        brand_logo_dark_url: branding.logo_dark_url,
        brand_favicon_url: branding.favicon_url,
        settings: {
          ...common.settings,
          branding,
          company_details,
          default_template_set: 'modern',
          kb_setup: { presetId: 'general', isForCustomers: true },
          brain_setup: {
            documentSetupStatus: 'complete-setup',
            aiTrainedStatus: 'trained',
            lastSetupData: { lastUpdated: start.at(-60, '11:20') },
          },
          customers_onboarding: { openedAt: start.at(-800, '10:05'), finishedAt: start.at(-800, '10:20') },
          careers_page: {
            is_open: true,
            intro: 'We make plates and cups that people use every day, in a workshop in the middle of Oslo.',
          },
        },
      },
      {
        ...common,
        ...everything,
        id: shop,
        name: 'Halden Shop',
        slug: 'halden-shop',
        // Left before the last two steps.
        settings: {
          ...common.settings,
          customers_onboarding: {
            openedAt: start.at(-2, '16:40'),
            currentStep: 2,
            teamSize: '2-10',
            importSources: ['file'],
          },
        },
        brand_favicon_url: sign('#a8703a'),
      },
      // Came over from the sister brand.
      { ...common, id: brevik, name: 'Brevik Shipping', slug: 'brevik', brand_slug: 'glimmora' },
    ],
    equity_entities: companies.map((company) => ({
      ...company,
      id: sampleId(company.legal_name),
      workspace_id: halden,
    })),
    memberships: [
      ...members('Halden Ceramics', -900, team, start).map((member, index) => {
        // members maps the team in order, so the same index leads back to the person behind the
        // row, which itself holds just ids. The empty string satisfies the type check; the index
        // does not run past the team.
        const name = team[index]?.[0] ?? ''
        // Without the exception Maya would report to herself. Ida Solheim gets Samir, and Elin
        // Berg, who is in no list, gets Maya.
        const reports_to = name === 'Maya Okafor' ? null : sampleId(managerOf(name))
        // Replaces the permissions rather than adding to them. Freya is an editor and had an empty
        // object, so nothing is lost; for a viewer the two view rights would go.
        const module_permissions = name === 'Freya Holm' ? { template_manager: true } : member.module_permissions
        // The new keys stand after the spread, otherwise the old module_permissions would win.
        // is_manager comes out true for Maya, Samir and Jonas.
        return { ...member, reports_to, is_manager: managers.includes(name), module_permissions }
      }),
      ...members('Halden Shop', -300, [team[0]!, team[7]!], start),
      ...members('Brevik Shipping', -700, [['Erik Brevik', 'owner', [-1, '10:00']]], start),
    ],
    user_groups: groupNames.map((name) => ({
      id: sampleId(`Group ${name}`),
      workspace_id: halden,
      name,
      color: groupColors[name],
    })),
    user_group_members: groupNames.flatMap((group) =>
      groups[group].map((name, index) => ({
        group_id: sampleId(`Group ${group}`),
        user_id: sampleId(name),
        role: index === 0 ? 'admin' : 'member',
      })),
    ),
    // Not brought over yet, so the list of workspaces shows it locked.
    workspace_migration_requests: [
      {
        user_id: sampleId('Maya Okafor'),
        legacy_workspace_id: 'halden-studio',
        legacy_email: 'maya@halden.example',
        name: 'Halden Studio',
        status: 'none',
      },
      {
        id: sampleId('Migration of the old shop'),
        user_id: sampleId('Maya Okafor'),
        workspace_id: sampleId('Halden Shop'),
        legacy_workspace_id: 'halden-old-shop',
        legacy_email: 'maya@halden.example',
        name: 'Halden Shop',
        status: 'completed',
        total_assets: 48,
        imported_assets: 48,
        requested_at: start.at(-60, '10:00'),
        started_at: start.at(-60, '10:02'),
        completed_at: start.at(-60, '10:40'),
      },
    ],
    legacy_design_imports: [
      {
        id: sampleId('Old designs of Maya'),
        user_id: sampleId('Maya Okafor'),
        workspace_id: halden,
        legacy_user_id: '40718',
        status: 'failed',
        error_message: 'Glimmora does not answer. Try again in a few minutes.',
        total_designs: 34,
        imported_count: 17,
        started_at: start.at(-12, '15:00'),
      },
    ],
    legacy_asset_imports: [
      {
        id: sampleId('Old files of Maya'),
        user_id: sampleId('Maya Okafor'),
        workspace_id: halden,
        legacy_user_id: '40718',
        status: 'completed',
        total_assets: 120,
        imported_count: 118,
        failed_count: 2,
        started_at: start.at(-12, '14:00'),
        completed_at: start.at(-12, '14:25'),
      },
    ],
    app_presets: [
      {
        preset_key: 'makers',
        display_name: 'Makers',
        description: 'For people who make things and sell them',
        icon: 'shapes',
        preset_source: 'system',
        app_ids: ['design', 'documents', 'sheets', 'assets', 'crm', 'finance', 'epos', 'chat', 'email'],
        display_order: 20,
      },
    ],
    hub_companies: [{ workspace_id: brevik, name: 'Nordic Crates', domain: 'crates.example', status: 'active' }],
  }),
  // The catalogue of apps stands in the database.
  async afterwards(sql) {
    // The cross join pairs each of the three workspaces with each app that has no master_slug, so
    // 20 such apps would make 60 rows, and an app added to the catalogue is taken along without a
    // change here. The workspaces have to be in the table already, or the select finds nothing and
    // inserts nothing. Each pair is enabled except equity in the shop, which is $1, and three apps
    // are marked as core.
    await sql.query(
      `insert into workspace_apps (workspace_id, app_id, enabled, is_core_app)
       select w.id, app.id, not (w.id = $1 and app.id = 'equity'), app.id in ('assets', 'chat', 'email')
       from workspaces w cross join app_registry app where w.id = any ($2) and app.master_slug is null`,
      [shop, [halden, shop, brevik]],
    )
  },
})
