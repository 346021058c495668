/** How a browser starts whose camera and microphone are made up, and that finds others on this machine. */
export const withFakeMedia = {
  executablePath: process.env.CHROMIUM,
  args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream', '--allow-loopback-in-peer-connection'],
}
