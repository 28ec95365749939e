/** A crane over the ground of a site, with the product's name in the middle. */
export function LandingPicture() {
  // The scene and the logo are separate drawings because they scale differently: "slice" lets the
  // scene fill its box and crops what overflows, while the logo keeps the default and stays whole.
  // The emblem is drawn in larger units and shrunk: its right edge at 146 lands at 146 × .29,
  // about 42, just left of the texts at 54 and 55. The name is held to a width of 130, so it ends
  // at 184 within the 185 of the viewBox, whatever font is in force.
  return (
    <div className="login-landing-picture">
      <svg viewBox="0 0 390 206" preserveAspectRatio="xMidYMid slice" role="img" aria-label="logo background">
        <linearGradient id="landing-ground" x1="0" y1="0" x2="0" y2="1">
          <stop offset="0" stopColor="#33415c" />
          <stop offset="1" stopColor="#33415c" stopOpacity="0" />
        </linearGradient>
        <g fill="none" stroke="#33415c" strokeWidth="2">
          <path d="M300 170V22M316 170V22M300 22h16M300 60l16-19M300 79l16-19M300 98l16-19M300 117l16-19M300 136l16-19M300 155l16-19" />
          <path d="M196 34h170M196 34l104-16h16l50 16M236 34v40M230 74h12v10h-12z" />
        </g>
        <g fill="url(#landing-ground)">
          <path d="M0 152l60-14 70 12 88-20 90 18 82-14v72H0z" />
          <path d="M0 172l90-12 96 14 102-18 102 14v36H0z" />
        </g>
      </svg>
      <svg viewBox="0 0 185 64" role="img" aria-label="quorvane logo">
        <g transform="translate(0 6) scale(.29)">
          <path fill="#4da2f8" d="M75 4 146 45v38L75 42 4 83V45Z" />
          <path fill="#fff" d="M4 95l71 41 71-41v37l-71 41L4 132Z" />
          <path fill="#4da2f8" d="M59 66l16-9 16 9v46l-16 9-16-9Z" />
        </g>
        <g fill="#fff" fontFamily="var(--ion-font-family)">
          <text x="54" y="38" fontSize="21" fontWeight="500" textLength="130">
            Groundtally
          </text>
          <text x="55" y="53" fontSize="10" letterSpacing="1.5">
            by Quorvane
          </text>
        </g>
      </svg>
    </div>
  )
}
