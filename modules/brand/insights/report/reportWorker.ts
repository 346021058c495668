import { type InsightsReport, writeInsightsReport } from './insightsReport'

addEventListener('message', ({ data }: MessageEvent<InsightsReport>) => {
  writeInsightsReport(data).then(
    (file) => postMessage({ file }),
    (error: unknown) => postMessage({ problem: String(error) }),
  )
})
