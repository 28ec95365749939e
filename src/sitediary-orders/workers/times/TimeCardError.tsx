import { Typography } from '#/components/classic/Typography'

export const TimeCardError = ({ text }: { text: string }) => (
  <Typography color="error" size="medium">
    {text}
  </Typography>
)
