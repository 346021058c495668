/**
 * Adds up usage rows into one set of totals, with prompt and completion tokens joined in a single
 * number.
 */
export type UsageRow = {
  name: string | null
  total_requests: number
  total_credits: number
  total_prompt_tokens: number
  total_completion_tokens: number
  error_count: number
  success_count: number
  total_cost: number
}

export type UsageTotals = {
  totalRequests: number
  totalCredits: number
  totalTokens: number
  errorCount: number
  successCount: number
}

type Counted = Omit<UsageRow, 'name' | 'total_cost'>

/**
 * Starts from zeros, so an empty list gives zeros. A row with 30 prompt and 12 completion tokens
 * adds 42 to totalTokens.
 */
export const summariseUsage = (rows: Counted[]): UsageTotals =>
  rows.reduce(
    (sum, row) => ({
      totalRequests: sum.totalRequests + row.total_requests,
      totalCredits: sum.totalCredits + row.total_credits,
      totalTokens: sum.totalTokens + row.total_prompt_tokens + row.total_completion_tokens,
      errorCount: sum.errorCount + row.error_count,
      successCount: sum.successCount + row.success_count,
    }),
    { totalRequests: 0, totalCredits: 0, totalTokens: 0, errorCount: 0, successCount: 0 },
  )
