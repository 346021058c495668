export function runSpeechService(): Promise<{ address: string; stop: () => void }>
