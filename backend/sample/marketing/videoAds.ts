import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const own = { workspace_id: halden, created_by: sampleId('Priya Raman') }
const keywords = ['handmade plates', 'autumn tableware', 'plates for restaurants']
const networks = ['Meta', 'YouTube']
const campaign = sampleId('Autumn glazes, short videos')

export default sample({
  rows: (start) => ({
    video_campaigns: [
      {
        ...own,
        id: campaign,
        name: 'Autumn glazes, short videos',
        keywords,
        target_platforms: networks,
        created_at: start.at(-2, '13:10'),
      },
    ],
    video_render_jobs: keywords.flatMap((keyword, at) =>
      networks.map((target_platform, network) => {
        const isFailed = at === 2 && network === 1
        const isFinished = at < 2 && !isFailed
        const file = `${keyword.replaceAll(' ', '-')}-${target_platform.toLowerCase()}.mp4`
        return {
          ...own,
          id: sampleId(`${keyword} for ${target_platform}`),
          campaign_id: campaign,
          keyword,
          target_platform,
          variant_label: 'v1',
          status: isFailed ? 'failed' : isFinished ? 'finished' : 'queued',
          output_url: isFinished ? `https://halden.example/videos/${file}` : null,
          failure: isFailed ? 'The renderer ran out of time' : null,
          created_at: start.at(-2, '13:11'),
        }
      }),
    ),
  }),
})
