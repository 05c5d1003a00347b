import type { TenantConfig } from "../src/core/tenant";
import { INSTITUTION_ID } from "./accounts";
import type { Operations } from "./operation";

const school: TenantConfig = {
  id: INSTITUTION_ID,
  name: "Bagh-e-Bala School",
  background_color: "#1f4e5f",
  primary_color: "#1b7f79",
  secondary_color: "#d5efec",
  primary_text_color: "#ffffff",
  secondary_text_color: "#12635e",
  languages: "0,1,2",
  default_language: 0,
};

export function tenantOperations(): Operations {
  return { tenant_config: () => [school] };
}
