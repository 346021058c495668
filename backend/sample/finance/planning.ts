/*
 * Gives the sample a cash forecast for six months and a budget for the year, counted from the day
 * the sample starts, then calls the database for its rolling forecasts.
 */
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/**
 * Paired with the outflows by position; six of each, as the forecast ends five months ahead.
 */
const inflows = [124_000, 121_500, 127_200, 134_800, 132_400, 136_900]
const outflows = [121_300, 122_100, 124_700, 126_900, 128_200, 127_800]

export default sample({
  rows: (start) => {
    // Date carries the year: from November, two ahead gives January of the next year.
    const month = (ahead: number) => {
      const [year = 0, now = 1] = start.day(0).split('-').map(Number)
      return new Date(Date.UTC(year, now - 1 + ahead, 1)).toISOString().slice(0, 7)
    }
    // Runs on from month to month: 480,000 + 124,000 - 121,300 leaves 482,700, and the second
    // month ends at 482,100.
    let balance = 480_000
    const periods = inflows.map((inflow, ahead) => {
      const outflow = outflows[ahead] ?? 0
      balance += inflow - outflow
      return { period: month(ahead), inflow, outflow, net: inflow - outflow, eom_balance: balance, confidence: null }
    })
    return {
      finance_model_cashflow: [
        {
          id: sampleId('Cash flow of the half-year'),
          workspace_id: halden,
          entity_id: sampleId('Halden Ceramics AS'),
          name: 'The next half-year',
          currency: 'EUR',
          start_period: month(0),
          end_period: month(5),
          periods,
          status: 'committed',
        },
      ],
      budgets: [
        {
          id: sampleId('Operating budget'),
          workspace_id: halden,
          entity_id: sampleId('Halden Ceramics AS'),
          name: 'Running the studio',
          fiscal_year: Number(start.day(0).slice(0, 4)),
          total_amount: 1_020_000,
          description: 'Clay, firing, rent and pay',
        },
      ],
    }
  },
  // As on the first day of each month.
  async afterwards(sql) {
    await sql.query('select internal.make_rolling_forecasts($1)', [halden])
  },
})
