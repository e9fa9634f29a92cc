/**
 * Settings of the builds that work with the stand-in: the keys that it accepts, and addresses for
 * the sites whose real ones must be set. A catalogue without them answers nothing.
 */
const SETTINGS = {
  TMDB_API_KEY: '0123456789abcdef0123456789abcdef',
  HONGGUO_BASE: 'https://hongguo.example',
  MAOYAN_SHOW_BASE: 'https://maoyan-show.example',
  XIMALAYA_SIGNER: 'https://signer.example/ximalaya',
  MANBO_BASE: 'https://manbo.example',
  MANBO_SIGN: 'fedcba9876543210fedcba9876543210',
  MANBO_USER_AGENT: 'Manbo/1.0 (com.example.manbo; build:1; iOS 17.0.0)',
  QIDIAN_COOKIE: `${'Nomra'.repeat(51)}=`,
  GOODREADS_KEY: 'StandInForGoodreads123',
  GOODREADS_SIGNATURE: 'StandInStandInStandInStand0%3D',
  GOODREADS_TIMESTAMP: '1700000000',
  GOODREADS_NONCE: '00000000-0000-4000-8000-000000000000',
  FANQIE_SIGNER: 'https://signer.example/fanqie',
  FANQIE_CHARACTERS: '{"58344":"十","58345":"日","58346":"之"}',
  DAMAI_APP_KEY: '10000000',
  DAMAI_CHANNEL: 'stand_in',
  SHOWSTART_BASE: 'https://showstart.example',
  SHOWSTART_TOKEN: '0011223344556677889900aabbccddee',
  SHOWSTART_TIME: '1700000000000',
  MTDP_BASE: 'https://mtdp.example',
  MTDP_DEVICE_ID: 'StandInStandInStandInStandInStandInStandIn0',
  MZAPP_BASE: 'https://mzapp.example',
  DRIVE_BASE: 'https://drive.example',
  FONT_BASE_URL: 'https://fonts.example/files',
}

// Both the build and the stand-in read them from there. What is set already stays.
for (const [name, value] of Object.entries(SETTINGS)) {
  process.env[`EXPO_PUBLIC_${name}`] ||= value
}
