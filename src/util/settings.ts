const environments = ['PRODUCTION', 'STAGING', 'DEVELOPMENT', 'LOCAL'] as const
const services = ['LOGIN', 'QUERY', 'COMMAND', 'DASHBOARD'] as const
const regions = ['AUS', 'US'] as const

/** What a build may carry into the page; README.md says what each names. */
export const settingNames = [
  'VITE_ENVIRONMENT',
  'VITE_IDENTITY_SERVER',
  'VITE_OAUTH_CLIENT_ID',
  'VITE_OAUTH_CLIENT_SECRET',
  'VITE_IDENTITY_USER_API_KEY',
  'VITE_STORAGE_URL',
  'VITE_BIM_SCRIPT_URL',
  'VITE_BIM_SCRIPT_DIGEST',
  'VITE_BIM_STYLES_URL',
  'VITE_BIM_STYLES_DIGEST',
  'VITE_FLAGS_URL',
  'VITE_FLAGS_KEY',
  'VITE_ANALYTICS_URL',
  'VITE_TILES_URL',
  'VITE_MAP_DATA_URL',
  'VITE_MAP_LICENCE_URL',
  'VITE_MAP_IMAGERY_URL',
  'VITE_MAPS_URL',
  'VITE_WEATHER_URL',
  'VITE_WEATHER_KEY',
  'VITE_DOCUMENT_VIEWER_URL',
  'VITE_SUPPORT_REQUEST_PAGE',
  'VITE_HOME_SCREEN_HELP_URL',
  ...environments.flatMap((environment) => [
    `VITE_${environment}_IDEMPOTENCY_KEY` as const,
    ...services.flatMap((service) =>
      regions.map((region) => `VITE_${environment}_${service}_${region}` as const),
    ),
  ]),
] as const

export const settings = import.meta.env as Partial<Record<(typeof settingNames)[number], string>>
