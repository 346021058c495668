import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { sealedPaper } from './envelopes/sealedPaper'

const company = { workspace_id: halden, entity_id: sampleId('Halden Ceramics AS') }
const holderId = (name: string) => sampleId(`Holder ${name}`)
const common = sampleId('Common shares')
const preferred = sampleId('Preferred shares')
const pool = sampleId('Option pool')
const seed = sampleId('Seed round')
const maya = sampleId('Maya Okafor')

const owners = [
  { name: 'Maya Okafor', stakeholder_type: 'founder' },
  { name: 'Samir Haddad', stakeholder_type: 'founder' },
  { name: 'Aiko Maeda', stakeholder_type: 'founder' },
  { name: 'Halden Friends AS', stakeholder_type: 'company', email: 'board@haldenfriends.example' },
  { name: 'Kari Lunde', stakeholder_type: 'investor', email: 'kari@lunde.example' },
]
const staff = ['Jonas Lind', 'Priya Raman', 'Freya Holm', 'Elin Berg']
const colleague = (name: string) => ({
  email: `${name.split(' ')[0]?.toLowerCase()}@halden.example`,
  linked_user_id: sampleId(name),
  linked_employee_id: sampleId(`Employee ${name}`),
})

type Line = { day: number; type?: string; from?: string; to: string; shares: number; price: number; round?: boolean }

/** From the first shares to a million of them. */
const lines: Line[] = [
  { day: -2190, to: 'Maya Okafor', shares: 580_000, price: 0.1 },
  { day: -2190, to: 'Samir Haddad', shares: 150_000, price: 0.1 },
  { day: -2190, to: 'Aiko Maeda', shares: 30_000, price: 0.1 },
  { day: -1460, to: 'Aiko Maeda', shares: 20_000, price: 0.1 },
  { day: -1095, type: 'transfer', from: 'Maya Okafor', to: 'Samir Haddad', shares: 30_000, price: 0.5 },
  { day: -1095, type: 'transfer', from: 'Maya Okafor', to: 'Aiko Maeda', shares: 30_000, price: 0.5 },
  { day: -640, to: 'Halden Friends AS', shares: 170_000, price: 2, round: true },
  { day: -640, to: 'Kari Lunde', shares: 50_000, price: 2, round: true },
  { day: -220, type: 'transfer', from: 'Halden Friends AS', to: 'Kari Lunde', shares: 20_000, price: 2 },
]

const grants = [
  { name: 'Jonas Lind', shares: 24_000, day: -735 },
  { name: 'Priya Raman', shares: 18_000, day: -520 },
  { name: 'Freya Holm', shares: 12_000, day: -410 },
  { name: 'Elin Berg', shares: 20_000, day: -150 },
]

const certificateOfAiko = sampleId('Certificate of Aiko Maeda')
const paperOfAiko = `${halden}/share_certificates/${certificateOfAiko}/C-003.pdf`

export default sample({
  files: () => [
    {
      bucket: 'equity-documents',
      name: paperOfAiko,
      type: 'application/pdf',
      content: new Uint8Array(
        sealedPaper('<h1>Certificate C-003</h1><p>Aiko Maeda holds 80,000 common shares of Halden Ceramics AS.</p>')
          .file,
      ),
      by: maya,
    },
  ],
  rows: (start) => ({
    equity_share_classes: [
      { id: common, class_name: 'Common', authorized_shares: 1_250_000, price_per_share: 0.1 },
      {
        id: preferred,
        class_name: 'Preferred',
        class_type: 'preferred',
        authorized_shares: 250_000,
        price_per_share: 2,
        pro_rata_rights: true,
        board_seats: 1,
        seniority_order: 1,
      },
    ].map((one) => ({ ...company, ...one })),
    equity_plans: [
      {
        ...company,
        id: pool,
        name: 'Options for the team',
        total_shares_reserved: 100_000,
        exercise_price: 0.25,
        share_class_id: common,
        effective_date: start.day(-740),
      },
    ],
    equity_stakeholders: [
      ...owners.map(({ name, email, stakeholder_type }) => ({
        ...company,
        ...(email ? { email } : colleague(name)),
        id: holderId(name),
        name,
        stakeholder_type,
        relationship_status: 'active',
      })),
      ...staff.map((name) => ({
        ...company,
        ...colleague(name),
        id: holderId(name),
        name,
        stakeholder_type: 'employee',
        relationship_status: 'active',
      })),
    ],
    equity_financing_rounds: [
      {
        ...company,
        id: seed,
        round_name: 'Seed round',
        status: 'closed',
        target_raise: 400_000,
        amount_raised: 440_000,
        pre_money_valuation: 1_560_000,
        price_per_share: 2,
        share_class_id: preferred,
        lead_investor_id: holderId('Halden Friends AS'),
        open_date: start.day(-720),
        close_date: start.day(-640),
      },
    ],
    equity_convertibles: [
      {
        ...company,
        id: sampleId('Convertible of Halden Friends'),
        instrument_name: 'Bridge to the next round',
        stakeholder_id: holderId('Halden Friends AS'),
        principal_amount: 150_000,
        issue_date: start.day(-95),
        valuation_cap: 4_000_000,
        discount_rate: 20,
      },
    ],
    equity_valuations: [
      {
        ...company,
        id: sampleId('Valuation after the seed round'),
        valuation_date: start.day(-600),
        fair_market_value: 2_000_000,
        common_stock_fmv: 1_200_000,
        valuation_provider: 'Fjord Valuation',
        effective_until: start.day(-235),
        metadata: { fully_diluted_shares: 1_000_000 },
      },
      {
        ...company,
        id: sampleId('Valuation of this year'),
        valuation_date: start.day(-45),
        fair_market_value: 3_000_000,
        common_stock_fmv: 1_900_000,
        valuation_provider: 'Fjord Valuation',
        effective_until: start.day(320),
        metadata: { fully_diluted_shares: 1_100_000 },
      },
    ],
    equity_document_templates: [
      {
        ...company,
        id: sampleId('Template of a short grant letter'),
        name: 'Short grant letter',
        description: 'For colleagues in Norway',
        document_type: 'esop_grant_agreement',
        jurisdiction: 'Norway',
        html_content: `<h1>Your options in {{company_name}}</h1>
<p>Dear {{employee_name}}, you can buy {{shares}} shares at {{exercise_price}} each. {{vesting_terms}}</p>
<p>{{leaver_terms}}</p>`,
      },
    ],
  }),
  async afterwards(sql, start) {
    for (const { day, type = 'issuance', from, to, shares, price, round } of lines) {
      const line = {
        transaction_type: type,
        transaction_date: start.day(day),
        from_stakeholder_id: from && holderId(from),
        to_stakeholder_id: holderId(to),
        share_class_id: day < -700 ? common : preferred,
        shares,
        price_per_share: price,
        financing_round_id: round ? seed : null,
        created_by: maya,
      }
      await sql.query('select record_equity_transaction($1)', [JSON.stringify(line)])
    }
    // Nobody gets a certificate before the ledger has their shares.
    const certificates = [
      {
        id: sampleId('Certificate of Kari Lunde'),
        stakeholder_id: holderId('Kari Lunde'),
        share_class_id: preferred,
        certificate_number: 'P-002',
        shares: 70_000,
        issued_at: start.at(-218, '10:00'),
      },
      {
        id: certificateOfAiko,
        stakeholder_id: holderId('Aiko Maeda'),
        share_class_id: common,
        certificate_number: 'C-003',
        shares: 80_000,
        issued_at: start.at(-1090, '10:00'),
        file_path: paperOfAiko,
        created_by: maya,
      },
    ]
    await sql.query(
      `insert into share_certificates (id, workspace_id, entity_id, stakeholder_id, share_class_id, certificate_number, shares, issued_at, file_path,
         created_by, status)
       select id, $2, $3, stakeholder_id, share_class_id, certificate_number, shares, issued_at, file_path, created_by, 'issued'
       from jsonb_populate_recordset(null::share_certificates, $1)`,
      [JSON.stringify(certificates), company.workspace_id, company.entity_id],
    )
    for (const { name, shares, day } of grants) {
      const grant = {
        id: sampleId(`Grant of ${name}`),
        stakeholder_id: holderId(name),
        share_class_id: common,
        plan_id: pool,
        shares_granted: shares,
        exercise_price: 0.25,
        grant_date: start.day(day),
        vesting_schedule: { cliff_months: 12, total_months: 48 },
        conditions: { leaver_good: 'forfeit', leaver_bad: 'forfeit', post_termination_exercise_months: 3 },
        created_by: maya,
      }
      await sql.query('select issue_equity_grant($1)', [JSON.stringify(grant)])
    }
    const letter = `<h1>Your options in Halden Ceramics AS</h1>
<p>Dear Elin Berg, you can buy 20,000 shares at NOK 0.25 each. They vest in equal parts over 48 months. Nothing vests before 12 months have passed.</p>
<p>If you leave, you keep what has vested, and can exercise it for 3 months.</p>`
    await sql.query('select keep_grant_agreement($1, $2)', [sampleId('Grant of Elin Berg'), letter])
    const freya = [sampleId('Grant of Freya Holm'), 'She now works for the studio as a freelancer']
    await sql.query('select cancel_equity_grant($1, $2)', freya)
    // Priya has been on leave for three months.
    const away = [sampleId('Grant of Priya Raman'), start.day(-92)]
    await sql.query('select pause_vesting($1)', away.slice(0, 1))
    await sql.query(
      `update vesting_events set status = 'paused' where grant_id = $1 and status = 'vested' and vesting_date >= $2`,
      away,
    )
    await sql.query(
      `update equity_grants g set paused_at = $2::date, shares_vested = (
         select sum(shares_vesting) from vesting_events where grant_id = g.id and status = 'vested') where id = $1`,
      away,
    )
  },
})
