/** The product's mark, small: ground in its own blue, the stroke over it in the given colour. */
export const ProductLogo = ({ color }: { color: string }) => (
  <svg
    role="img"
    aria-label="Groundtally"
    className="product-logo"
    width="24"
    height="24"
    viewBox="0 0 24 24"
  >
    <path fill="#007AF5" d="M2 14l10 4 10-4v4l-10 4-10-4Z" />
    <path fill={color} d="M9 4l3-2 3 2v9l-3 2-3-2Z" />
  </svg>
)
