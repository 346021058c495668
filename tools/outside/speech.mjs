import { WebSocketServer } from 'ws'

/** What it hears, whatever is said. */
const words = "I'll send the price list by Friday."

/** The live transcription: after some sound it says the beginning of one sentence, then all of it. */
export async function runSpeechService() {
  const server = new WebSocketServer({ port: 0, host: '127.0.0.1' })
  server.on('connection', (socket) => {
    let pieces = 0
    const say = (message_type, text) => socket.send(JSON.stringify({ message_type, text }))
    say('session_started')
    socket.on('message', (data) => {
      if (JSON.parse(Buffer.from(data).toString()).message_type !== 'input_audio_chunk') return socket.close()
      pieces++
      if (pieces === 2) say('partial_transcript', words.slice(0, 9))
      if (pieces === 4) say('committed_transcript', words)
    })
  })
  await new Promise((resolve) => server.once('listening', resolve))
  return {
    address: `ws://127.0.0.1:${server.address().port}/v1/stt/live`,
    stop() {
      for (const socket of server.clients) socket.terminate()
      server.close()
    },
  }
}

export default { answers: {} }
