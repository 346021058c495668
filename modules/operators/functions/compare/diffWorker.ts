/*
 * Answers a pair of texts with their differences by line.
 */
import { diffSourceLines } from './diffSourceLines'

self.addEventListener('message', ({ data }: MessageEvent<[older: string, newer: string]>) => {
  self.postMessage(diffSourceLines(...data))
})
