import type { CapacitorConfig } from '@capacitor/cli'

export default {
  appId: process.env.APP_ID || 'com.quelmio.app',
  appName: 'Quelmio',
  // scripts/buildPhoneApp.mjs creates a separate build for each platform.
  webDir: process.env.WEB_DIR,
  backgroundColor: '#F7F7F7',
  plugins: {
    // The server doesn't allow other origins, so its requests go through the phone's own HTTP.
    CapacitorHttp: { enabled: true },
    // "LIGHT" is dark text on a light bar.
    SystemBars: { style: 'LIGHT', insetsHandling: 'native', initialViewportFitValueHint: 'cover' },
    // The app closes the launch screen itself, once its first page is drawn.
    SplashScreen: { launchAutoHide: false, backgroundColor: '#F8F8F8' },
  },
} satisfies CapacitorConfig
