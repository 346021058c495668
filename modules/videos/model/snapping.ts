import { clipsOf, endOf, type VideoProject } from './film'

/** Where edges catch: on other edges, markers, the playhead and the beginning. */
export function catchPoints(film: VideoProject, playhead: number, without?: string): number[] {
  const edges = clipsOf(film)
    .filter(({ id }) => id !== without)
    .flatMap((clip) => [clip.startTime, endOf(clip)])
  return [0, playhead, ...film.markers.map(({ time }) => time), ...edges]
}

/** How far a thing with these edges moves to the nearest point within reach. */
export function catchEdges(edges: number[], points: number[], reach: number): { by: number; at?: number } {
  let nearest: { by: number; at?: number } = { by: 0 }
  let distance = reach
  for (const edge of edges) {
    for (const point of points) {
      if (Math.abs(point - edge) >= distance) continue
      distance = Math.abs(point - edge)
      nearest = { by: point - edge, at: point }
    }
  }
  return nearest
}
