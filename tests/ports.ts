export const APP_PORT = Number(process.env.APP_PORT ?? 4173);
export const SERVICE_PORT = Number(process.env.PUBLIC_SERVICE_PORT ?? 4400);
