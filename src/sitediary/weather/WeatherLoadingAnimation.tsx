import { t } from '#/foundation/texts/translator'
import './WeatherLoadingAnimation.css'

/** When each drop began to fall. */
const drops = [130, 240, 390, 525, 640, 790, 900, 1050, 1130, 1300]

const rays = Array.from({ length: 8 }, (_, i) => i * 45)

export const WeatherLoadingAnimation = () => (
  <div className="weather-loading" role="status">
    <svg viewBox="0 0 96 80" width="96" height="80" aria-hidden="true">
      <g className="weather-loading-sun">
        <circle cx="62" cy="26" r="11" />
        {rays.map((angle) => (
          <path key={angle} d="M62 10V5" transform={`rotate(${angle} 62 26)`} />
        ))}
      </g>
      <path
        className="weather-loading-cloud"
        d="M26 54a12 12 0 0 1-1-24 17 17 0 0 1 32-4 14 14 0 0 1 4 28z"
      />
      {drops.map((delay, i) => (
        <path
          key={delay}
          className="weather-loading-drop"
          d={`M${22 + i * 4.4} 58v5`}
          style={{ animationDelay: `-${delay}ms` }}
        />
      ))}
    </svg>
    <div className="caption">{t('siteDiary.weather.loading')}</div>
  </div>
)
