/** The app's version, as the service knows it. */
export const VERSION_NAME = '1.13.01'
export const VERSION_CODE = 2024081201
